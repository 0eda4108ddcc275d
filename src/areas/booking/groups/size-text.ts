import { told } from '@/shared/texts/told'

/** The size of a group, such as "3人团". Some malls leave the number out. */
export const sizeText = (people: number | undefined) => told`${people}人团` || '拼团'
