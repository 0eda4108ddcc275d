import { shallowRef } from 'vue'
import { groupDrawApi, type DrawCaptions } from '@/server/group-draw'
import { askMall, showError } from '@/session/request'
import { stored } from '@/shell/storage'

const defaultWords = {
  join_team_text: '拼团',
  join_into_team_text: '参团',
  join_success_text: '拼中',
  join_fail_text: '未拼中',
  join_finish_text: '成团',
  join_in_text: '拼',
  join_at_once_text: '立即拼团',
  success_text: '成功',
  fail_text: '失败',
  group_buy_text: '幸运拼团',
  manual_join_text: '手动拼团',
  smart_continuity_text: '智能连拼',
  activity_start_text: '开团',
  join_in_amount_text: '参团金额',
  bonus_pool_detail_text: '奖金池明细',
  group_buy_bonus_pool_text: '拼团奖金池',
  bonus_pool_total_amount_text: '奖金池总额',
  bonus_pool_ranking_list_text: '分红排行榜',
  bonus_pool_bonus_text: '奖金池分红',
}

const storedCaptions = stored<DrawCaptions>('lucky_group_text')
const captions = shallowRef(storedCaptions.get())

/** The mall's own word for a part of its draws, or `fallback` when it has none. */
export const drawWord = (key: keyof typeof defaultWords, fallback = defaultWords[key]) =>
  captions.value?.[key] || fallback

/** Loads the mall's words. The last ones stay when that fails. */
export async function fetchDrawWords() {
  try {
    captions.value = await askMall(groupDrawApi.captions)
    storedCaptions.set(captions.value)
  } catch (error) {
    showError(error)
  }
}
