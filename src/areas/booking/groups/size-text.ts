import { told } from '@/shared/texts/told'

/** What kind of a group it is: mostly the mall says how many it takes. */
export const sizeText = (people: number | undefined) => told`${people}人团` || '拼团'
