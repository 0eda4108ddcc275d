import { session } from '@/server/session'

/** Remembers who sent the shopper, and by what: every request tells the mall. */
export function keepReferrer({ pid, source }: { pid?: string; source?: string }) {
  if (pid) session.pid.set(pid)
  if (source) session.source.set(source)
}
