import { availableParallelism, loadavg } from 'node:os'

/** A time limit that grows with the machine's load. */
export const patience = (ms: number) => ms * Math.max(1, loadavg()[0]! / availableParallelism())
