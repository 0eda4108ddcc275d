import { unlessMissing } from '@/shared/texts/unless-missing'

/** The size of a group, such as "3人团". Some malls leave the number out. */
export const sizeText = (people: number | undefined) => unlessMissing`${people}人团` || '拼团'
