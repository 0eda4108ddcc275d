/**
 * For a load that uses something up, such as a code. A page loads again when the member returns from another app: it then
 * waits for the request that is under way, and sends no second one.
 */
export function oneAtATime<Reply>(ask: () => Promise<Reply>) {
  let underWay: Promise<Reply> | undefined
  return () => (underWay ??= ask().finally(() => (underWay = undefined)))
}
