import { confirm } from '@/shell/feedback'
import { openSheet } from '@/shell/sheet'
import { usePage } from '@/shell/use-page'

type Flag = string | number | boolean | null | undefined

export interface PasswordState {
  /** The server's `pay_password_status`: 1 wants the password. */
  status: Flag
  /** Whether the member has set one: `is_pay_password`, `is_transaction_password` ... */
  isSet: Flag
  /** Told to the page where a password is set: 4 brings the member back at once. */
  pageSource?: 4
}

/** Asks for the payment password. */
export function usePayPassword() {
  const { push } = usePage()

  /**
   * Guards what is paid from an account at the mall. Resolves with the six digits, with undefined where none are
   * wanted, and with false when nothing may be sent: the member gave up, or went to set a password first.
   */
  return async function askPayPassword({
    status,
    isSet,
    pageSource,
  }: PasswordState): Promise<string | undefined | false> {
    if (Number(status) !== 1) return undefined
    if (Number(isSet)) {
      const digits = await openSheet(() => import('./PasswordKeypad.vue'), {})
      if (digits !== 'new') return digits ?? false
    }
    const text = '您没有设置支付密码,是否需要跳转设置？'
    if (Number(isSet) || (await confirm({ title: '提示', text })))
      await push('pages/user/payment/password', { pageSource })
    return false
  }
}
