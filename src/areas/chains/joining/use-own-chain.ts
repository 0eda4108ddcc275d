import { type ChainRecord, chainApi, ChainStatus } from '@/server/chain'
import { askMall } from '@/session/request'
import { reloadIfUnanswered } from '@/shared/requests/reload-if-unanswered'
import { must, useAction } from '@/shared/requests/use-action'
import { chooseRow } from '@/shell/choose'
import { confirm } from '@/shell/feedback'
import { useEditor } from '../editing/use-editor'

/** The organiser's menu of a chain. `reload` shows the ended chain, `removed` runs after a chain was deleted. */
export function useOwnChain({ reload, removed }: { reload: () => unknown; removed: () => unknown }) {
  const { edit, copy } = useEditor()

  async function end({ id, status }: ChainRecord) {
    must(status !== ChainStatus.ended, '当前接龙活动已结束')
    if (!(await confirm({ title: '提示', text: '确定结束团购活动?' }))) return
    await reloadIfUnanswered(askMall(chainApi.end, { id }, { loading: true }), reload)
    await reload()
  }

  async function remove({ id, status }: ChainRecord) {
    must(status !== ChainStatus.running, '正在进行中的接龙活动不得删除')
    if (!(await confirm({ title: '提示', text: '确定删除团购活动?' }))) return
    await reloadIfUnanswered(askMall(chainApi.remove, { id }, { loading: true, showsMessage: true }), reload)
    await removed()
  }

  const entries: [string, (chain: ChainRecord) => unknown][] = [
    ['修改接龙信息', edit],
    ['复制接龙', copy],
    ['结束接龙', end],
    ['删除接龙', remove],
  ]

  return useAction(async (chain: ChainRecord) => {
    const index = await chooseRow(entries.map(([name]) => name))
    if (index !== undefined) await entries[index]![1](chain)
  })
}
