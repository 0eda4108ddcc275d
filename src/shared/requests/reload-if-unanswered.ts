import { Unanswered } from '@/session/request'

/** Reloads when no answer comes: the mall may have done what it was asked. */
export async function reloadIfUnanswered<Reply>(sent: Promise<Reply>, reload: () => unknown): Promise<Reply> {
  try {
    return await sent
  } catch (error) {
    if (error instanceof Unanswered) void reload()
    throw error
  }
}
