import { ref, watch } from 'vue'
import { live, type LiveRecord } from '@/server/live'
import { knownUser } from '@/session/profile'
import { Refused, request } from '@/session/request'
import { useAction } from '@/shared/requests/use-action'
import { confirm, toast } from '@/shell/feedback'

/** Whether the member follows the anchor. The mall turns what stands there, so one state serves the whole room. */
export function useFollow(record: () => LiveRecord | undefined, isFollowed: () => number | undefined) {
  const followed = ref(false)
  watch(record, () => (followed.value = isFollowed() === 1), { immediate: true })

  const follow = useAction(async () => {
    const { id, category_id, anchor_id } = record()!
    if (followed.value && !(await confirm({ title: '提示', text: '是否取消关注?' }))) return
    const user_id = Number((await knownUser())?.user_id)
    const reply = await request('POST', live.focus, { user_id, record_id: id, category_id, anchor_id })
    // Code 1: followed already.
    const isKnown = reply.code === 1 && !followed.value
    if (reply.code !== 0 && !isKnown) throw new Refused(reply)
    toast(followed.value || isKnown ? reply.msg : '关注成功')
    followed.value = !followed.value
  })
  return { followed, follow }
}
