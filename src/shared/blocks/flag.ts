import type { Amount } from '@/server/endpoint'

/** Switches of the mall: "1", 1 and true are on. */
export const isOn = (flag: Amount | boolean | null | undefined) => Number(flag) === 1
