import { availableParallelism, loadavg } from 'node:os'

/** On a busy machine a page takes its time; where it is quick, nobody waits longer. */
export const patience = (ms: number) => ms * Math.max(1, loadavg()[0]! / availableParallelism())
