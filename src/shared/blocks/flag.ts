/** Switches of the mall: "1", 1 and true are on. */
export const isOn = (flag: number | string | boolean | null | undefined) => Number(flag) === 1
