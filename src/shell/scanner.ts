import { openSheet } from './sheet'

/** Reads a bar or QR code, or takes it typed; undefined when the user gives up. */
export const scan = (): Promise<string | undefined> => openSheet(() => import('./ScannerSheet.vue'), {})
