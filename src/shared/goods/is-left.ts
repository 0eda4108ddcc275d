/** Whether there is some of it; a mall that doesn't say how much may have it. */
export const isLeft = (stock: number | string | undefined) => stock === undefined || Number(stock) > 0
