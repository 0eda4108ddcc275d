import type { PageTable } from './stack'

const areas = import.meta.glob<PageTable>('../areas/*/pages.ts', { eager: true, import: 'default' })

export const pageTable: PageTable = Object.assign({}, ...Object.values(areas))
