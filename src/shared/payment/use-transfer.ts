import { ref, shallowRef, useTemplateRef } from 'vue'
import type { MemberFound } from '@/server/coupon'
import type { Guarded } from '@/server/wallet'
import { Unanswered } from '@/session/request'
import { type Proof, type Settle, useDeal } from '@/shared/requests/use-deal'
import { type DialogWords, confirm } from '@/shell/feedback'
import { type PasswordState, usePayPassword } from './pay-password'

/** What the form's `MemberLookup` does for it; it carries `ref="lookup"`. */
interface Lookup {
  confirmGift: (what: string) => Promise<MemberFound | undefined>
}

interface Handover {
  /** What another member gets, for the question whether it is they who are meant. */
  gift?: string
  /** The question, where nobody else is involved. */
  question?: DialogWords
  password?: PasswordState
  /** `to`: who has been confirmed for a gift. */
  send: (settle: Settle, guard: Guarded, to: MemberFound | undefined) => Promise<unknown>
}

/** The course of giving something away, or turning it into something else: to whom, how much, the password, and an empty form. */
export function useTransfer(proof: Proof | (() => Proof), { to: first = '', fixed = false } = {}) {
  const to = ref(first)
  const member = shallowRef<MemberFound>()
  const amount = ref('')
  const lookup = useTemplateRef<Lookup>('lookup')
  const settle = useDeal(proof)
  const askPayPassword = usePayPassword()

  function clear() {
    amount.value = ''
    if (fixed) return
    to.value = ''
    member.value = undefined
  }

  /** Resolves with false when the member has thought better of it; what was checked before stands in the form until then. */
  async function transfer({ gift, question, password, send }: Handover): Promise<boolean> {
    const receiver = gift === undefined ? undefined : await lookup.value!.confirmGift(gift)
    if (gift !== undefined && !receiver) return false
    if (question && !(await confirm(question))) return false
    const transaction_password = password && (await askPayPassword(password))
    if (transaction_password === false) return false
    try {
      await send(settle, { transaction_password }, receiver)
    } catch (error) {
      // It may have gone: the next one is typed anew. What was refused can be corrected.
      if (error instanceof Unanswered && error.isShown) clear()
      throw error
    }
    clear()
    return true
  }
  return { to, member, amount, clear, transfer }
}
