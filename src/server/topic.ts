import { endpoint, type PageOf, posted } from './endpoint'
import type { PageBlock, Topic } from './page-block'

/** Topics: editorial pages of the mall. */
export interface TopicDetail {
  id: number
  title: string
  app_share_title?: string
  qrcode_pic?: string
  detail?: PageBlock[]
}

export const topicApi = {
  types: endpoint<void, { list: { id: number; name: string }[] }>('api/topic/type'),
  list: posted<{ type: number; page: number }, PageOf<Topic>>('api/topic/list'),
  detail: endpoint<{ id: number }, { topic: TopicDetail }>('api/topic/detail'),
}
