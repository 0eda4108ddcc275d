import { type ChainRecord, ChainGoodsType } from '@/server/chain'
import { must, useAction } from '@/shared/requests/use-action'
import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { startDraft } from './draft'
import { draftOf } from './draft-of'

const EDITOR = 'plugins3/Solitaire/add_solitaire/add_solitaire'

/** Opens a chain in the editor, to change or to copy it. */
export function useEditor() {
  const { push, returnTo, path } = usePage()
  return {
    edit: useAction(async (chain: ChainRecord) => {
      // Once saved, the supplier would no longer deliver: the organiser would have to.
      must(chain.goodsUnion[0]?.type !== ChainGoodsType.supplier, '团供货接龙暂不支持修改')
      if (await startDraft(draftOf(chain, { copy: false }))) await push(EDITOR, { relayId: chain.id })
    }),
    copy: useAction(async (chain: ChainRecord) => {
      const text = '复制后的商品不再由供应商供货，需由你自己备货和交付，是否继续？'
      if (chain.goodsUnion[0]?.type === ChainGoodsType.supplier && !(await confirm({ text }))) return
      if (!(await startDraft(draftOf(chain, { copy: true })))) return
      // The copy list was opened by the editor.
      await (path === 'plugins3/Solitaire/copySolitaire/index' ? returnTo(EDITOR) : push(EDITOR))
    }),
  }
}
