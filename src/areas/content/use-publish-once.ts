import type { Deal } from '@/server/endpoint'
import { Refused } from '@/session/request'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { cover } from '@/shell/cover'
import { toast } from '@/shell/feedback'

export interface MaybePublished {
  /** The draft was sent and hasn't been refused: without an answer, the mall may have it. */
  isUnsure?: boolean
}

/**
 * Publishes a draft once. After an attempt without an answer, `isPublished` looks for it among what the member has
 * published. It must compare the text, too: something published earlier may have the same file. `proof` is the page that
 * shows whether the draft was published.
 */
export function usePublishOnce<Draft extends MaybePublished>(
  proof: Proof,
  isPublished: (draft: Draft) => Promise<boolean | undefined>,
) {
  const settle = useDeal(proof)

  /** Whether an attempt without an answer has published the draft; if so, the member is told. */
  async function wasPublished(draft: Draft) {
    const was = Boolean(draft.isUnsure && (await isPublished(draft)))
    if (was) toast('已经提交成功')
    return was
  }

  async function publishOnce<Form>(
    draft: Draft,
    entry: Deal<Form, null>,
    form: NoInfer<Form>,
    { showsMessage = false } = {},
  ) {
    /** Looks for the draft at the mall. Covers the page, since what is typed meanwhile wouldn't be published. */
    const look = () => wasPublished(draft).finally(cover())
    const { isUnsure } = draft
    if (isUnsure && (await look())) return
    draft.isUnsure = true
    try {
      // `null` is what the mall answers when it has published something.
      const find = async () => ((await look().catch(() => false)) ? null : undefined)
      await settle(entry, form, { showsMessage, find })
    } catch (error) {
      // A refusal says nothing about the attempt before it.
      if (error instanceof Refused) draft.isUnsure = isUnsure
      throw error
    }
  }
  return { publishOnce, wasPublished }
}
