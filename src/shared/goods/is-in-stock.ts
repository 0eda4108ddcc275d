/** Whether something is in stock. An unknown stock counts as available. */
export const isInStock = (stock: number | string | undefined) => stock === undefined || Number(stock) > 0
