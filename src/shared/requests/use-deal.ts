import type { Deal, Endpoint } from '@/server/endpoint'
import { askToLook, type DealPlace, dealUnderWay, lostWords } from '@/session/lost-deal'
import { Outdated, Refused, request, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** Where the member sees whether a deal has happened, and how they get there. */
export interface Proof extends DealPlace {
  /** Takes the place of this page, which must not be used again. Unless set, it comes over the page. */
  instead?: true
}

export interface Settle {
  /** Goes on only when the deal is done. */
  <Ask, Reply>(to: Deal<Ask, Reply>, ask: NoInfer<Ask>, options?: SettleOptions<NoInfer<Reply>>): Promise<Reply>
}

interface SettleOptions<Reply> {
  /** Shows what the mall said of it. */
  say?: boolean
  /** Only begins what is paid elsewhere: without an answer nothing has happened, and the member may try again. */
  begins?: boolean
  /** Asks the mall how it ended when no answer came. Undefined: it doesn't know either. */
  find?: () => Promise<Reply | undefined>
}

/**
 * Sends what moves money, places an order or publishes something. It is done, or refused, or nobody knows: then the
 * member is led to where it can be seen before they can try again.
 */
export function useDeal(proof: Proof | (() => Proof)): Settle {
  const { isOnTop, path, push, returnTo } = usePage()
  const proofNow = () => (typeof proof === 'function' ? proof() : proof)

  async function leadToProof() {
    const place = proofNow()
    if (!isOnTop()) return toast(lostWords(place.name))
    await askToLook(place)
    await (place.instead ? returnTo : push)(place.page, place.query)
  }

  return async (to, ask, { say, begins, find } = {}) => {
    // Who has gone elsewhere, or logged out, wants it no more.
    if (!isOnTop()) throw new Outdated()
    // Nothing leaves a phone without a network: that is a plain "try again".
    if (!navigator.onLine) throw new Unanswered('offline')
    if (!begins) {
      const place = proofNow()
      dealUnderWay.begin(place, place.instead && path)
    }
    try {
      const reply = await request(to.method, to as unknown as Endpoint<typeof ask, never>, ask, {
        loading: true,
        quiet: !begins,
      })
      if (reply.code !== 0) throw new Refused(reply)
      if (say) toast(reply.msg || '操作成功')
      // Nothing that they see now tells them.
      else if (!begins && !isOnTop()) toast('刚才的操作已成功')
      return reply.data
    } catch (error) {
      if (begins || !(error instanceof Unanswered)) throw error
      const found = await find?.()
      if (found !== undefined) return found
      await leadToProof()
      throw new Unanswered(error, true)
    } finally {
      dealUnderWay.end()
    }
  }
}
