import { confirm } from '@/shell/feedback'
import { openSheet } from '@/shell/sheet'
import { usePage } from '@/shell/use-page'

/** The mall sends switches in several forms. */
type Flag = string | number | boolean | null | undefined

export interface PasswordState {
  /** The server's `pay_password_status`: 1 wants the password. */
  status: Flag
  /** Whether the member has set one: `is_pay_password`, `is_transaction_password` ... */
  isSet: Flag
  /** The page that sets the password goes back as soon as it is set, not two seconds later. */
  passwordPageClosesWhenSet?: true
}

/** Whether the member must set a payment password first. None is set if `isSet` is missing, 0 or false. */
export const lacksPassword = ({ status, isSet }: PasswordState) =>
  Number(status) === 1 && (!isSet || isSet === '0' || isSet === 'false')

/** Asks for the payment password. */
export function usePayPassword() {
  const { push } = usePage()

  /**
   * Resolves with the six digits, or with undefined if no password is needed. False: don't send, since the member has
   * cancelled or must set a password first.
   */
  return async function askPayPassword(state: PasswordState): Promise<string | undefined | false> {
    if (Number(state.status) !== 1) return undefined
    const isMissing = lacksPassword(state)
    if (!isMissing) {
      const digits = await openSheet(() => import('./PasswordKeypad.vue'), {})
      // "new": the member wants to set or replace the password.
      if (digits !== 'new') return digits ?? false
    }
    const text = '您没有设置支付密码,是否需要跳转设置？'
    if (!isMissing || (await confirm({ title: '提示', text })))
      await push('pages/user/payment/password', { pageSource: state.passwordPageClosesWhenSet && 4 })
    return false
  }
}
