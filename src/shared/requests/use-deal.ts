import type { Deal, Endpoint } from '@/server/endpoint'
import { askToCheck, type DealPlace, dealUnderWay, lostAnswerText } from '@/session/lost-deal'
import { Outdated, Refused, request, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'
import { isOffline } from '@/shell/offline'
import { usePage } from '@/shell/use-page'

/** The page that shows whether a deal was done, such as the orders or a statement. */
export interface Proof extends DealPlace {
  /** Replaces the current page, so that nothing can be sent from it again. Otherwise the page opens over it. */
  replacesPage?: true
}

/** Sends a deal. */
export interface Settle {
  /** Resolves only when the deal is done. */
  <Ask, Reply>(to: Deal<Ask, Reply>, ask: NoInfer<Ask>, options?: SettleOptions<NoInfer<Reply>>): Promise<Reply>
}

interface SettleOptions<Reply> {
  /** Shows the mall's message. */
  showsMessage?: boolean
  /** The text over the covered page. */
  loading?: string
  /** Only starts a payment that is made elsewhere: when no answer comes, the member may simply try again. */
  startsPayment?: boolean
  /** Asks the mall for the result when no answer came. Undefined: still unknown. */
  find?: () => Promise<Reply | undefined>
}

/**
 * Sends a request that moves money, places an order or publishes something. When no answer comes, the result is unknown:
 * then the page opens that shows it (`proof`), before the member can try again.
 */
export function useDeal(proof: Proof | (() => Proof)): Settle {
  const { back, isOnTop, path, push, returnTo } = usePage()
  const proofNow = () => (typeof proof === 'function' ? proof() : proof)

  async function leadToProof(place = proofNow()): Promise<void> {
    if (!isOnTop()) return toast(lostAnswerText(place.name))
    const isTapped = await askToCheck(place)
    const isOpen = await (place.replacesPage ? returnTo : push)(place.page, place.query)
    // Without a network the place can't open, and the deal must not be sent again from here. So the dialog's button tries
    // again, and the phone's back closes the page.
    if (isOpen === false) return isTapped ? leadToProof(place) : back()
  }

  return async (to, ask, { showsMessage, startsPayment, find, loading = true } = {}) => {
    // Offline nothing is sent, so the result isn't unknown.
    if (await isOffline()) throw new Unanswered('offline')
    // The member has left the page or logged out.
    if (!isOnTop()) throw new Outdated()
    if (!startsPayment) {
      const place = proofNow()
      // A reload loses the answer: then the place opens over this page, or replaces it.
      dealUnderWay.begin(place, place.replacesPage && path)
    }
    try {
      const reply = await request(to as unknown as Endpoint<typeof ask, never>, ask, {
        loading,
        // When the server fails, `leadToProof` shows its own message.
        quiet: !startsPayment,
      })
      if (reply.code !== 0) throw new Refused(reply)
      if (showsMessage) toast(reply.msg || '操作成功')
      // The page in front doesn't show the result.
      else if (!startsPayment && !isOnTop()) toast('刚才的操作已成功')
      return reply.data
    } catch (error) {
      if (startsPayment || !(error instanceof Unanswered) || error.isTurnedAway) throw error
      const found = await find?.()
      if (found !== undefined) return found
      await leadToProof()
      // `true`: the member knows already, so no other message is shown.
      throw new Unanswered(error, true)
    } finally {
      dealUnderWay.end()
    }
  }
}
