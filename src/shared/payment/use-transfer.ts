import { ref, shallowRef } from 'vue'
import type { MemberFound } from '@/server/coupon'
import type { WithPassword } from '@/server/wallet'
import { Unanswered } from '@/session/request'
import { type Proof, type Settle, useDeal } from '@/shared/requests/use-deal'
import { type DialogWords, confirm } from '@/shell/feedback'
import { type PasswordState, usePayPassword } from './pay-password'

/** What a transfer needs of the form's `MemberLookup`. */
interface Lookup {
  confirmGift: (what: string) => Promise<MemberFound | undefined>
}

interface Handover {
  /** What another member receives. Shown when the giver confirms who that is. */
  giftToConfirm?: string
  /** The question before a conversion, or a gift to a member whose name is shown already. */
  question?: DialogWords
  /** Whether the payment password is wanted, and set; left out where the mall wants none. */
  password?: PasswordState
  /** `receiver`: the member who gets the gift; undefined for a conversion. */
  send: (settle: Settle, passwordField: WithPassword, receiver: MemberFound | undefined) => Promise<unknown>
}

/**
 * Runs a gift to another member, or a conversion: receiver, amount, password, one request, then an empty form. `proof`:
 * the page that shows whether it was done. `to`: what is typed at first to find the receiver. `keepsReceiver`: the
 * receiver stays in the form. `setLookup` is the `ref` of the `MemberLookup` in a form for gifts.
 */
export function useTransfer(proof: Proof | (() => Proof), { to: first = '', keepsReceiver = false } = {}) {
  /** What is typed to find the receiver, such as an id. */
  const to = ref(first)
  const member = shallowRef<MemberFound>()
  const amount = ref('')
  let lookup: Lookup | undefined
  const setLookup = (field: unknown) => (lookup = field as Lookup | undefined)
  const settle = useDeal(proof)
  const askPayPassword = usePayPassword()

  function clear() {
    amount.value = ''
    if (keepsReceiver) return
    to.value = ''
    member.value = undefined
  }

  /** Resolves with false when the member cancels. */
  async function transfer({ giftToConfirm, question, password, send }: Handover): Promise<boolean> {
    const receiver = giftToConfirm === undefined ? undefined : await lookup!.confirmGift(giftToConfirm)
    if (giftToConfirm !== undefined && !receiver) return false
    if (question && !(await confirm(question))) return false
    const transaction_password = password && (await askPayPassword(password))
    if (transaction_password === false) return false
    try {
      await send(settle, { transaction_password }, receiver)
    } catch (error) {
      // The answer was lost, and the member was told to look for the result (`isShown`). The gift may have arrived, so the
      // form is emptied. After a refusal it stays, to be corrected.
      if (error instanceof Unanswered && error.isShown) clear()
      throw error
    }
    clear()
    return true
  }
  return { to, member, setLookup, amount, clear, transfer }
}
