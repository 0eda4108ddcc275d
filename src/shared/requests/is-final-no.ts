import { LOGIN_NEEDED, PHONE_NEEDED } from '@/server/endpoint'
import { Refused } from '@/session/request'

/** The mall said no, and neither a login nor a phone number would change that: for those the phone asks already. */
export const isFinalNo = (error: unknown): error is Refused =>
  error instanceof Refused && error.code !== LOGIN_NEEDED && error.code !== PHONE_NEEDED

/** What the mall won't tell is left out, and the rest of the page stands. With `tell` the member hears why. */
export const unlessRefused = <Data>(
  question: Promise<Data>,
  tell?: (why: Refused) => void,
): Promise<Data | undefined> =>
  question.catch((error: unknown) => {
    if (!isFinalNo(error)) throw error
    tell?.(error)
    return undefined
  })
