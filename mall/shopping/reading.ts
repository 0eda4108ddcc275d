import { type Article, articleApi, type ArticleSummary } from '../../src/server/article.ts'
import type { PageBlock, Topic } from '../../src/server/page-block.ts'
import { topicApi } from '../../src/server/topic.ts'
import { aboutUs } from '../account/about.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { drafts, kinds, news } from '../data/reading.ts'
import { maskMobile, members } from '../members.ts'
import { picture } from '../pictures.ts'

interface Story extends Topic {
  /** Id of its category. */
  kind: number
  blocks: PageBlock[]
}

const stories = drafts.map(([title, kind, cover, layout, blocks], index): Story => ({
  id: index + 1,
  title,
  kind,
  cover_pic: picture(cover),
  layout,
  read_count: 12_806 - index * 947,
  blocks,
}))

answer(topicApi.types, () => ({ list: kinds }))

answer(topicApi.list, ({ type, page }) => {
  // The first category has all topics.
  const matching = stories.filter(({ kind }) => Number(type) === kinds[0]!.id || kind === Number(type))
  return pageOf(
    matching.map(({ kind: _kind, blocks: _blocks, ...card }) => card),
    page,
  )
})

answer(topicApi.detail, ({ id }) => {
  const story = stories.find(({ id: storyId }) => storyId === Number(id)) ?? refuse('专题不存在')
  story.read_count = Number(story.read_count) + 1
  const { title, cover_pic, blocks } = story
  return { topic: { id: story.id, title, app_share_title: `${title}｜Orvane`, qrcode_pic: cover_pic, detail: blocks } }
})

const articles = news.map(([title, day, img, ...paragraphs], index): ArticleSummary & Article => ({
  id: index + 1,
  title,
  created_at: `${day} 10:00`,
  img: picture(img),
  content:
    `<p><img src="${picture(img)}"></p>` +
    paragraphs.map(text => (text.startsWith('#') ? `<h2>${text.slice(1)}</h2>` : `<p>${text}</p>`)).join(''),
}))

answer(articleApi.list, ({ page }) =>
  pageOf(
    articles.map(({ id, title, created_at, img }) => ({ id, title, created_at, img })),
    page,
  ),
)

answer(articleApi.detail, (ask, { headers }) => {
  // The page 关于我们 asks by `type`.
  if ('type' in ask) return { article: aboutUs }
  const article = articles.find(({ id }) => id === Number(ask.id)) ?? refuse('文章不存在')
  const sharer = members.find(({ id }) => String(id) === headers['x-parent-id'])
  return {
    article,
    share_user: sharer
      ? { avatar_url: sharer.avatar, nickname: sharer.nickname, mobile: maskMobile(sharer.mobile) }
      : null,
  }
})
