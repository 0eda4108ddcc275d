import { endpoint, type PageOf, posted } from './endpoint'

export interface ArticleSummary {
  id: number
  title: string
  created_at: string
  img: string
}

export interface Article {
  title: string
  /** As HTML. */
  content: string
  img: string
}

/** The member who shared an article. */
export interface Sharer {
  avatar_url: string
  nickname: string
  mobile?: string
}

export const articleApi = {
  list: posted<{ page: number }, PageOf<ArticleSummary>>('api/article/list'),
  /** The sharer is the referrer in the request's headers; empty without one. */
  detail: endpoint<{ id: number } | { type: 'about_us' }, { article: Article; share_user?: Sharer | [] | null }>(
    'api/article/detail',
  ),
}
