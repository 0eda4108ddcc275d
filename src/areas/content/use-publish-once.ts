import type { Deal } from '@/server/endpoint'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { toast } from '@/shell/feedback'

/**
 * Publishes what `stands` among one's own once, however often the button is tapped after a lost answer. `mayStand`: it
 * was written earlier, and perhaps sent then.
 */
export function usePublishOnce(proof: Proof, mayStand = false) {
  const settle = useDeal(proof)
  let isSent = mayStand
  return async <Form>(to: Deal<Form, null>, form: NoInfer<Form>, stands: () => Promise<boolean>, say = false) => {
    async function find() {
      if (!(await stands())) return undefined
      toast('已经提交成功')
      return null
    }
    if (isSent && (await find()) === null) return
    isSent = true
    await settle(to, form, {
      say,
      find: () => find().catch(() => undefined),
    })
  }
}
