import { LOGIN_NEEDED, PHONE_NEEDED } from '@/server/endpoint'
import { Refused } from '@/session/request'

/** Whether the mall has refused. If it only asks for a login or a phone number, the request layer opens that page. */
export const isRefusal = (error: unknown): error is Refused =>
  error instanceof Refused && error.code !== LOGIN_NEEDED && error.code !== PHONE_NEEDED

/** Undefined after a refusal, for data that the page can do without. `onRefusal` receives the refusal. */
export const unlessRefused = <Data>(
  question: Promise<Data>,
  onRefusal?: (refusal: Refused) => void,
): Promise<Data | undefined> =>
  question.catch((error: unknown) => {
    if (!isRefusal(error)) throw error
    onRefusal?.(error)
    return undefined
  })
