import { MediaType, type Post, postApi, type PostForm, PostStatus } from '../../src/server/post.ts'
import { RelatedType } from '../../src/server/short-video.ts'
import { answer, pageOf, refuse, sharedList } from '../answer.ts'
import { minuteText, MINUTE } from '../clock.ts'
import { findGoods, goodsOnSale } from '../goods.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { yuan } from '../money.ts'
import { picture, sampleVideo } from '../pictures.ts'
import { isFollowing, viewerOf } from './people.ts'
import { commentBy, daysAgo, flip, goodsOf, isReviewed, type KeptComment, shownComment } from './videos.ts'

const categories = ['穿搭', '美食', '家居', '数码', '出行'].map((name, at) => ({ id: at + 1, name }))

interface KeptPost extends PostForm {
  id: number
  by: number
  at: number
  likes: Set<number>
  comments: KeptComment[]
  /** Views before the mall started. */
  views: number
  /** Members who have read it since; each counts once. */
  readers: Set<number>
  shares: number
  rejected?: string
}

/** Author, category, title, text, pictures or video, and linked goods. */
const samplePosts = [
  [
    2,
    1,
    '秋天的第一件针织衫',
    '选了燕麦色，配牛仔裤和小白鞋都好看。\n面料不扎，机洗也没有起球。',
    ['goods-11', 'goods-09', 'goods-14'],
    11,
  ],
  [3, 2, '十分钟番茄牛腩面', '前一晚把牛腩炖好，早上煮面浇汤就行。', ['fresh-stew', 'goods-51']],
  [4, 3, '租房也能有的小书角', '一盏灯、一把椅子、几本书，晚上就想待在这里。', sampleVideo('home', 1)],
  [
    1,
    1,
    '通勤三件套，一周不重样',
    '衬衫、西裤、风衣轮着搭，早上再也不用想穿什么。',
    ['goods-04', 'goods-10', 'goods-02'],
    4,
  ],
  [5, 4, '桌面只留这几样', '线都藏在背后，心情也跟着清爽了。', ['goods-26', 'goods-28', 'goods-49']],
  [1, 3, '给阳台添了一点绿', '龟背竹和多肉最好养，一周浇一次水就够。', ['goods-54', 'fresh-succulent']],
  [6, 5, '周末两天一夜，背包里带什么', '水杯、充电宝、一件外套，轻装出门最自在。', sampleVideo('outside', 0), 19],
  [2, 2, '在家做的抹茶拿铁', '茶粉先过筛，热牛奶打出泡就好。', ['fresh-matcha', 'goods-68']],
  [1, 5, '海边拍照穿什么', '亮色裙子加一副墨镜，怎么拍都出片。', ['goods-07', 'goods-22', 'goods-21']],
  [7, 1, '一件大衣的五种穿法', '从日常到正式都够用。', ['goods-02-2', 'goods-02', 'goods-02-3'], 2],
] as const

const posts = sharedList<KeptPost>(() =>
  samplePosts.map(([by, cate_id, title, main_text, media, good_id], at) => {
    const isVideo = 'url' in media
    const pictures = isVideo ? [] : media.map(name => picture(`${name}.webp`))
    const { url, cover, ...size } = isVideo
      ? media
      : { url: pictures.join(), cover: pictures[0]!, video_wide: 0, video_long: 0 }
    return {
      id: at + 1,
      by,
      at: daysAgo(at + 1),
      title,
      main_text,
      cate_id,
      content_type: isVideo ? MediaType.video : MediaType.pictures,
      source_url: url,
      front_cover: cover,
      good_id,
      ...size,
      likes: new Set(initialMembers.filter(({ id }) => (id * (at + 1)) % 3 === 1).map(({ id }) => id)),
      comments: ['种草了！', '拍得真好看', '收藏了，周末就试试'].map((text, which) =>
        commentBy(((at + which) % 6) + 2, text, daysAgo(at) - which * 15 * MINUTE),
      ),
      views: 120 + at * 37,
      readers: new Set<number>(),
      shares: at * 2,
      ...(at === 8 && { rejected: '图片不够清晰' }),
    }
  }),
)

const isPublic = (post: KeptPost) => !post.rejected && isReviewed(post.at)
const findPost = (id: number | string) => posts().find(post => post.id === Number(id)) ?? refuse('动态不存在')
const coverOf = ({ front_cover, source_url }: KeptPost) => front_cover || source_url.split(',')[0]!

function recordOf(post: KeptPost, viewer: Member | undefined): Post {
  const { id, by, at, title, main_text, content_type, cate_id, good_id, video_wide, video_long } = post
  return {
    id,
    title,
    main_text,
    content_type,
    cate_id,
    video_wide,
    video_long,
    front_cover: coverOf(post),
    source: { url: post.source_url.split(','), front_cover: coverOf(post) },
    avatar_url: memberById(by).avatar,
    nickname: memberById(by).nickname,
    is_likes: Number(post.likes.has(viewer?.id ?? 0)),
    stars: post.likes.size,
    // The client adds the current view.
    views: post.views + [...post.readers].filter(reader => reader !== viewer?.id).length,
    shares: post.shares,
    discuss: post.comments.length,
    created_at: minuteText(at),
    status: post.rejected ? PostStatus.rejected : isReviewed(at) ? PostStatus.published : PostStatus.inReview,
    cause: post.rejected ?? '',
    good_id: Number(good_id) || undefined,
    goods_name: good_id ? findGoods(good_id).name : '',
  }
}

answer(postApi.list, ({ cate_id, keyword = '', page }, visit) => ({
  ...pageOf(
    posts()
      .filter(post => isPublic(post) && (!Number(cate_id) || Number(post.cate_id) === Number(cate_id)))
      .filter(({ title, main_text }) => (title + main_text).includes(String(keyword)))
      .map(post => recordOf(post, viewerOf(visit))),
    page,
  ),
  cates: categories,
}))
answer(postApi.ofCreator, ({ page, user_id }, visit) => {
  const { id, avatar, nickname } = memberById(user_id)
  const isOwn = viewerOf(visit)?.id === id
  const matches = posts().filter(post => post.by === id && (isOwn || isPublic(post)))
  return {
    ...pageOf(
      matches.map(post => recordOf(post, viewerOf(visit))),
      page,
    ),
    user_info: { avatar_url: avatar, nickname },
  }
})
answer(postApi.like, ({ content_id }, { member }) => {
  flip(findPost(content_id).likes, member.id)
  return null
})
answer(postApi.detail, ({ content_id }, visit) => {
  const post = findPost(content_id)
  const viewer = viewerOf(visit)
  if (!isPublic(post) && viewer?.id !== post.by) refuse('动态不存在')
  const { avatar, nickname } = memberById(post.by)
  const content = recordOf(post, viewer)
  if (viewer) post.readers.add(viewer.id)
  const goods = goodsOnSale(post.good_id ?? '')
  return {
    content,
    user: { user_id: post.by, avatar_url: avatar, nickname },
    goods: goods
      ? {
          id: goods.id,
          name: goods.name,
          cover_pic: picture(goods.pictures[0]!),
          price: yuan(goods.price),
          sales: goods.sales,
        }
      : [],
    is_follow: isFollowing(viewer, post.by),
    is_likes: content.is_likes,
  }
})
answer(postApi.reportGoodsTap, () => null)
answer(postApi.share, ({ content_id }) => {
  findPost(content_id).shares++
  return null
})
answer(postApi.comments, ({ content_id, page }, visit) => {
  const { comments } = findPost(content_id)
  return {
    ...pageOf(
      comments.map(comment => shownComment(comment, viewerOf(visit))),
      page,
    ),
    count: comments.length,
  }
})
answer(postApi.comment, ({ content_id, content }, { member }) => {
  if (!content.trim()) refuse('评论内容不能为空')
  const comment = commentBy(member.id, content)
  findPost(content_id).comments.unshift(comment)
  return shownComment(comment, member)
})
answer(postApi.categories, () => ({ cates: categories }))

function check({ title, main_text, source_url, cate_id, good_id }: PostForm) {
  // Other types than text would break the feed of all members.
  if (![title, main_text, source_url].every(text => text && typeof text === 'string')) refuse('请填写完整')
  if (!categories.some(({ id }) => id === Number(cate_id))) refuse('请选择分类')
  if (source_url.split(',').length > 9) refuse('最多只能上传9张')
  if (good_id) findGoods(good_id)
}
const ownPost = (id: number, member: Member) => {
  const post = findPost(id)
  return post.by === member.id ? post : refuse('只能修改自己的动态')
}
answer(postApi.publish, (form, { member }) => {
  check(form)
  const id = Math.max(0, ...posts().map(post => post.id)) + 1
  posts().unshift({
    ...form,
    id,
    by: member.id,
    at: daysAgo(0),
    likes: new Set(),
    comments: [],
    views: 0,
    readers: new Set(),
    shares: 0,
  })
  return null
})
answer(postApi.toEdit, ({ content_id }, { member }) => ({ content: recordOf(ownPost(content_id, member), member) }))
answer(postApi.save, ({ content_id, ...form }, { member }) => {
  check(form)
  const post = ownPost(content_id, member)
  // The form can't change the author or the counts.
  const { id, by, likes, comments, readers } = post
  Object.assign(post, form, { id, by, likes, comments, readers, at: daysAgo(0), rejected: undefined })
  return null
})
answer(postApi.remove, ({ content_id }, { member }) => {
  posts().splice(posts().indexOf(ownPost(content_id, member)), 1)
  return null
})

answer(postApi.videos, ({ page, content_id }, visit) => {
  const viewer = viewerOf(visit)
  const videos = posts()
    .filter(post => Number(post.content_type) === MediaType.video && isPublic(post))
    .toSorted((post, other) => Number(other.id === Number(content_id)) - Number(post.id === Number(content_id)))
  return pageOf(
    videos.map(post => {
      const { id, title, main_text, avatar_url, nickname, front_cover, is_likes, stars, shares, discuss } = recordOf(
        post,
        viewer,
      )
      return {
        id,
        title,
        content: main_text,
        avatar_url: avatar_url!,
        nickname: nickname!,
        front_cover,
        user_id: post.by,
        video_url: post.source_url,
        video_wide: post.video_wide,
        video_long: post.video_long,
        like_num: Number(stars),
        comment_num: Number(discuss),
        share_num: Number(shares),
        is_like: is_likes,
        is_follow: isFollowing(viewer, post.by),
        related_type: post.good_id ? RelatedType.goods : RelatedType.nothing,
        goods_list: goodsOf(post.good_id ?? ''),
      }
    }),
    page,
  )
})
answer(postApi.reportView, ({ content_id }, visit) => {
  const post = findPost(content_id)
  post.readers.add(visit.member.id)
  return { content: recordOf(post, visit.member) }
})
