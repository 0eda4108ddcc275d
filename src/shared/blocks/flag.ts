import type { Flag } from '@/server/page-block'

/** Switches of the page builder: "1", 1 and true are on. */
export const isOn = (flag: Flag | null | undefined) => Number(flag) === 1
