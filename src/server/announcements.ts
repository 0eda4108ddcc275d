/** Speaks each payment that the member receives. */
export async function broadcast() {}
