import { Unanswered } from '@/session/request'

/** Without an answer what was sent may have happened all the same: then the page asks how things stand. */
export async function orLook<Reply>(sent: Promise<Reply>, reload: () => unknown): Promise<Reply> {
  try {
    return await sent
  } catch (error) {
    if (error instanceof Unanswered) void reload()
    throw error
  }
}
