import { identityApi } from '@/server/identity'
import { userApi } from '@/server/user'
import { askMall } from '@/session/request'
import { useSendOnce } from '@/shared/requests/use-send-once'

/**
 * Returns a function that binds a phone number to the member's account. If no answer comes, the profile tells whether
 * the number is bound: a second request would be refused, since an SMS code works only once.
 */
export function usePhoneBinding() {
  const sendOnce = useSendOnce()
  return (question: { mobile: string; captcha: string }, options: { loading?: boolean; showsMessage?: boolean }) =>
    sendOnce({
      send: () => askMall(identityApi.bindPhone, question, options),
      // `background`: a refusal because the number is still missing doesn't open the binding page over this form.
      hasArrived: async () => (await askMall(userApi.info, undefined, { background: true })).mobile === question.mobile,
      arrivedText: '绑定成功!',
    })
}
