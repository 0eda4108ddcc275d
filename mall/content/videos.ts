/*
 * Answers the short-video requests of the mall: the feed, publishing, likes, comments, linked
 * goods, and the rewards for watching and selling. A request finds its rows in the list behind
 * videos() and changes them in place, and recordOf or shownComment shapes a row for one viewer.
 * Review status is worked out from the clock at each read, so no step has to approve a video.
 * Income has two sources: award rows stored per member, and commissions that the sales programme
 * derives from orders naming a video. allAwards joins the two for totals and lists.
 */
import { creatorApi } from '../../src/server/creator.ts'
import {
  type AwardRow,
  RelatedType,
  type ShortVideo,
  shortVideoApi,
  type VideoForm,
  type VideoLabel,
  VideoListType,
  VideoStatus,
  ViewAwardType,
} from '../../src/server/short-video.ts'
import { answer, pageOf, perMember, refuse, sharedList } from '../answer.ts'
import { DAY, MINUTE, dayText, now, timeText } from '../clock.ts'
import { findGoods, goodsOnSale, stock } from '../goods.ts'
import { addPastMovements, move } from '../ledger.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { total, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { picture, sampleVideo } from '../pictures.ts'
import { programme } from '../programmes.ts'
import { isFollowing, viewerOf } from './people.ts'

/** Reviews take a minute. */
export const isReviewed = (at: number) => now() - at > MINUTE
export const daysAgo = (days: number) => now() - days * DAY

export interface KeptComment {
  id: number
  by: number
  content: string
  at: number
  likes: Set<number>
}
/**
 * One counter numbers all comments made through commentBy, whatever they belong to. likeComment
 * depends on this, because it looks a comment up by id alone, without its video.
 */
let commentCount = 0
export const commentBy = (by: number, content: string, at = daysAgo(0)): KeptComment => ({
  id: ++commentCount,
  by,
  content,
  at,
  likes: new Set(),
})
/**
 * is_praise depends on the viewer, so a result holds for one member only. A visitor without a
 * member is looked up as id 0.
 */
export const shownComment = ({ id, by, content, at, likes }: KeptComment, viewer: Member | undefined) => ({
  id,
  content,
  created_at: at,
  avatar_url: memberById(by).avatar,
  nickname: memberById(by).nickname,
  is_praise: Number(likes.has(viewer?.id ?? 0)),
  like_num: likes.size,
})
/**
 * Without `on` this toggles. With `on` it sets the state, so a repeated 'praise' leaves one like
 * and a repeated removal changes nothing.
 */
export const flip = (set: Set<number>, id: number, on = !set.has(id)) => void (on ? set.add(id) : set.delete(id))

const labels: VideoLabel[] = ['好物', '美食', '穿搭', '家居', '数码', '旅行'].map((name, at) => ({ id: at + 1, name }))

/**
 * The three related fields are declared again to allow an empty string when nothing is linked.
 * `rejected` holds the reason and doubles as the flag. A deleted video keeps its row, which
 * publish relies on when it numbers a new video by the length of the list.
 */
interface KeptVideo extends Omit<VideoForm, 'related_goods_id' | 'related_lat' | 'related_lon'> {
  id: number
  by: number
  at: number
  likes: Set<number>
  comments: KeptComment[]
  shares: number
  award: boolean
  seen: Set<number>
  related_goods_id: number | ''
  related_lat: number | ''
  related_lon: number | ''
  rejected?: string
  blacklisted?: boolean
  deleted?: boolean
}

/** Author, caption, video, and linked goods. */
const sampleVideos = [
  [2, '三分钟学会叠衬衫，行李箱立刻多出一半空间', sampleVideo('clothes', 0), 4],
  [3, '周末早餐：一只平底锅搞定全家', sampleVideo('kitchen', 0), 53],
  [1, '小阳台改造记，花了不到三百块', sampleVideo('home', 0)],
  [4, '通勤背包里都装了什么？', sampleVideo('outside', 0), 19],
  [1, '这只保温杯，我用了整整两年', sampleVideo('outside', 1), 50],
  [5, '带爸妈去看海，随手拍的一天', sampleVideo('outside', 2)],
  [6, '客厅收纳前后对比，太治愈了', sampleVideo('home', 2), 43],
  [2, '入秋第一件外套怎么选', sampleVideo('clothes', 1), 2],
  [1, '新买的台灯，晚上看书不累眼', sampleVideo('home', 1)],
  [3, '五块钱的番茄能做几道菜', sampleVideo('kitchen', 3), 52],
  [1, '出差三天，登机箱里只带这些', sampleVideo('outside', 3), 20],
  [7, '睡前点一支香薰，整个人都慢下来', sampleVideo('home', 3)],
] as const

/**
 * Most values follow from the position, newest first. Position 0 is one day old, so the samples
 * are past review from the start. The title is the caption up to its first punctuation mark:
 * '三分钟学会叠衬衫，行李箱…' becomes '三分钟学会叠衬衫'. Position 5, the seaside video, is the one with a place, and
 * position 8 is the rejected one. A member likes a video when id plus position is odd. Comments
 * come from members 2 to 7, 15 minutes apart with the latest first, as new ones are put in front.
 */
const videos = sharedList<KeptVideo>(() =>
  sampleVideos.map(([by, content, { url, cover, ...size }, goods], at) => ({
    id: at + 1,
    by,
    at: daysAgo(at + 1),
    title: content.split(/[，：？]/)[0]!,
    content,
    video_url: url,
    first_frame: cover,
    label_id: [(at % labels.length) + 1],
    related_type: goods ? RelatedType.goods : at === 5 ? RelatedType.place : RelatedType.nothing,
    related_goods_id: goods ?? '',
    goods_name: '',
    related_lat: at === 5 ? 30.25 : '',
    related_lon: at === 5 ? 120.16 : '',
    related_address: at === 5 ? '湖滨公园' : '',
    related_detailed_address: at === 5 ? '湖滨路1号' : '',
    ...size,
    likes: new Set(initialMembers.filter(({ id }) => (id + at) % 2).map(({ id }) => id)),
    comments: ['拍得真好！', '链接里的已经下单了', '求同款'].map((text, which) =>
      commentBy(((at + which) % 6) + 2, text, daysAgo(at) - which * 15 * MINUTE),
    ),
    shares: at * 3,
    award: at % 2 === 0,
    seen: new Set<number>(),
    ...(at === 8 && { rejected: '画面中出现了其他平台的标志，请修改后重新提交' }),
  })),
)

const isPublic = (video: KeptVideo) => !video.deleted && !video.blacklisted && !video.rejected && isReviewed(video.at)
const findVideo = (id: number | string) => videos().find(video => video.id === Number(id)) ?? refuse('视频不存在')

/** The linked goods, while they are on sale. */
export function goodsOf(id: number | '') {
  const goods = goodsOnSale(id)
  if (!goods) return undefined
  const { name, price, pictures, attributes, skus } = goods
  // Group ids are built from the goods id, so goods 20 with two groups gets 201 and 202. The
  // values are collected from the skus, where each value occurs many times. The Map keeps one per
  // attr_id, in the order of first appearance.
  const groups = attributes.map((_, at) => ({
    attr_group_id: goods.id * 10 + at + 1,
    attr_group_name: attributes[at]!.name,
    attr_list: [...new Map(skus.map(sku => [sku.attr_list[at]!.attr_id, sku.attr_list[at]!])).values()],
  }))
  return {
    id: goods.id,
    name,
    price: yuan(price),
    cover_pic: picture(pictures[0]!),
    goods_stock: skus.reduce((sum, sku) => sum + Number(sku.stock), 0),
    use_attr: Number(groups.length > 0),
    attr_groups: groups,
    attr_list: skus,
  }
}

/**
 * Rejection outranks the clock; otherwise the status turns from in review to approved once a
 * minute has passed. Authors get is_award 0 on their own videos, matching reportWatched, which
 * pays them nothing.
 */
function recordOf(video: KeptVideo, viewer: Member | undefined): ShortVideo {
  const { by, at, likes, comments, shares, award, seen, rejected, label_id: _, related_goods_id, ...rest } = video
  const { avatar, nickname } = memberById(by)
  return {
    ...rest,
    user_id: by,
    nickname,
    avatar_url: avatar,
    created_at: at,
    like_num: likes.size,
    comment_num: comments.length,
    share_num: shares,
    is_like: Number(likes.has(viewer?.id ?? 0)),
    is_follow: isFollowing(viewer, by),
    is_award: Number(award && by !== viewer?.id),
    is_receive: Number(seen.has(viewer?.id ?? 0)),
    goods_list: goodsOf(related_goods_id),
    check_status: rejected ? VideoStatus.rejected : isReviewed(at) ? VideoStatus.approved : VideoStatus.inReview,
    check_remark: rejected ?? '',
    is_blacklist: Number(Boolean(video.blacklisted)),
    is_delete: Number(Boolean(video.deleted)),
  }
}

answer(shortVideoApi.list, ({ page, label_id, video_id, user_id, video_type }, visit) => {
  const viewer = viewerOf(visit)
  const isOwn = Number(user_id) === viewer?.id
  // Without user_id this is the public feed, narrowed by label if one is given. The video named by
  // video_id moves to the front and the rest keep their order, since the sort is stable. toSorted
  // copies, so the shared list is not reordered. On a member's page the owner also sees videos
  // that are in review or rejected, while others see public ones.
  const matches = !user_id
    ? videos()
        .filter(video => isPublic(video) && (!Number(label_id) || video.label_id.includes(Number(label_id))))
        .toSorted((video, other) => Number(other.id === Number(video_id)) - Number(video.id === Number(video_id)))
    : Number(video_type) === VideoListType.liked
      ? videos().filter(video => video.likes.has(Number(user_id)) && isReviewed(video.at) && !video.rejected)
      : videos().filter(video => video.by === Number(user_id) && !video.deleted && (isOwn || isPublic(video)))
  return {
    ...pageOf(
      matches.map(video => recordOf(video, viewer)),
      page,
    ),
    config: { share_title: '', share_img: '', release_rule: 0, release_status: 1, remark: '' },
  }
})

answer(shortVideoApi.labels, ({ name, is_recommend }, visit) => {
  // The list travels beside the answer, whose own data is null. With is_recommend the name is
  // ignored and the six labels the mall starts with come back; labels added by members have ids
  // from 7.
  visit.beside = {
    list: labels.filter(label => (is_recommend ? label.id <= 6 : label.name.includes(name ?? ''))),
    user_create_num: 0,
    allow_create_num: 3,
  }
  return null
})
answer(shortVideoApi.createLabel, ({ name }, visit) => {
  if (!name.trim()) refuse('请输入标签')
  if (name.length > 6) refuse('标签最多6个字')
  // Refuses visitors.
  void visit.member
  const existing = labels.find(label => label.name === name)
  if (existing) return existing
  // Labels are added but not removed, so the next number is free.
  const label = { id: labels.length + 1, name }
  labels.push(label)
  visit.msg = '添加成功'
  return label
})
answer(shortVideoApi.settings, () => ({
  agreement:
    '一、请只发布自己拍摄或已获授权的视频。\n二、视频中推荐的商品应与实物相符，不得夸大功效。\n三、视频提交后由商城审核，通过后自动发布。\n四、违反以上约定的视频将被下架。',
}))
answer(shortVideoApi.publish, (form, visit) => {
  const { member } = visit
  if (!form.video_url) refuse('请上传视频')
  if (!form.title.trim()) refuse('请填写标题')
  if (form.related_goods_id) findGoods(form.related_goods_id)
  // The form is spread first, so the fields below win over anything of the same name in it. The
  // new row goes in front to keep the newest first, and its time of now puts it in review for a
  // minute.
  videos().unshift({
    ...form,
    id: videos().length + 1,
    by: member.id,
    at: daysAgo(0),
    likes: new Set(),
    comments: [],
    shares: 0,
    award: false,
    seen: new Set(),
  })
  visit.msg = '提交成功，请等待审核'
  return null
})
answer(shortVideoApi.remove, ({ video_id }, visit) => {
  const video = findVideo(video_id)
  if (video.by !== visit.member.id) refuse('只能删除自己的视频')
  video.deleted = true
  visit.msg = '删除成功'
  return null
})
answer(shortVideoApi.reportView, () => null)
answer(shortVideoApi.share, ({ video_id }) => {
  findVideo(video_id).shares++
  return null
})
answer(shortVideoApi.like, ({ video_id, type }, { member }) => {
  flip(findVideo(video_id).likes, member.id, type === 'praise')
  return null
})
answer(shortVideoApi.buyers, ({ video_id }) => {
  const { id, by, related_goods_id } = findVideo(video_id)
  const buyer = ({ avatar, nickname }: Member, num: number) => ({ avatar_url: avatar, nickname, num })
  // An order counts for a video when it carries the video's id and something was paid for its
  // goods. The number shown is that of the first line of the order.
  const bought = shopOrders()
    .filter(order => paidForGoods(order) && order.video === id)
    .map(order => buyer(memberById(order.buyer), Number(order.detail![0]!.num)))
  // Only the sample videos had buyers before the mall started.
  const earlier =
    related_goods_id && id <= sampleVideos.length
      ? initialMembers.filter(({ id: buyer }) => buyer !== by).slice(2, 6)
      : []
  // The four earlier buyers get the numbers 1, 2, 3 and 1.
  return pageOf([...bought, ...earlier.map((member, at) => buyer(member, (at % 3) + 1))])
})
answer(shortVideoApi.comments, ({ video_id, page }, visit) =>
  pageOf(
    findVideo(video_id).comments.map(comment => shownComment(comment, viewerOf(visit))),
    page,
  ),
)
answer(shortVideoApi.comment, ({ video_id, content }, { member }) => {
  if (!content.trim()) refuse('评论内容不能为空')
  const comment = commentBy(member.id, content)
  findVideo(video_id).comments.unshift(comment)
  return shownComment(comment, member)
})
answer(shortVideoApi.likeComment, ({ comment_id, type }, { member }) => {
  const comment = videos()
    .flatMap(({ comments }) => comments)
    .find(({ id }) => id === Number(comment_id))
  flip((comment ?? refuse('评论不存在')).likes, member.id, type === 'praise')
  return null
})

/** A creator's part of the price of what is sold by a video. */
const COMMISSION = 0.08

/**
 * A category id divided by ten and rounded down gives its department, so goods in category 53
 * match cat_id 5. Without cat_id the whole range on sale is listed. Goods at 159 show 12.72 as
 * earned.
 */
const offered = (cat_id: number | string, page: number) =>
  pageOf(
    stock
      .filter(({ category, isOffShelf }) => !isOffShelf && (!cat_id || Math.floor(category / 10) === Number(cat_id)))
      .map(({ id, name, price, pictures, sales }) => ({
        id,
        name,
        cover_pic: picture(pictures[0]!),
        price: yuan(price),
        goods_warehouse_id: id,
        virtual_sales: sales,
        earned: yuan(price * COMMISSION),
      })),
    page,
  )
answer(shortVideoApi.goods, ({ cat_id, page }) => offered(cat_id, page))
answer(creatorApi.goods, ({ cat_id, page }) => offered(cat_id, page))

interface Award extends AwardRow {
  /** A `ViewAwardType`, or 0 for a sale. */
  kind: 0 | ViewAwardType
}

/**
 * Only member 1 has a history. Rows are 4 days apart, from 1 to 45 days back, and the three newest
 * are still unsettled. `days` is kept beside created_at because addPastMovements needs the age as
 * a number.
 */
const pastAwards = perMember<(Award & { days: number })[]>(member =>
  member.id !== 1
    ? []
    : ([0, 3, 0, 1, 3, 2, 0, 3, 1, 0, 3, 3] as const).map((kind, at) => {
        const by = initialMembers[(at % 6) + 1]!
        const goods = stock[at * 2]!
        // Sales earn the commission on the goods. Other kinds earn 0.5 plus a tenth per position,
        // so position 4 gives 0.9. Watching rows at odd positions earn no money and get 15 points
        // below.
        const money = kind ? (kind === ViewAwardType.watching && at % 2 ? 0 : 0.5 + at / 10) : goods.price * COMMISSION
        return {
          kind,
          days: at * 4 + 1,
          avatar_url: by.avatar,
          nickname: by.nickname,
          user_id: by.id,
          created_at: daysAgo(at * 4 + 1),
          money: yuan(money),
          integral: money ? 0 : 15,
          is_settlement: Number(at > 2),
          ...(!kind && {
            goods_name: goods.name,
            name: goods.name,
            order_no: `SV2026${String(at + 1).padStart(8, '0')}`,
            total_price: yuan(goods.price),
          }),
        }
      }),
)
// Only settled rows have reached an account. A row moves money if it has any, and its points
// otherwise, so no row is booked twice.
addPastMovements(member =>
  pastAwards(member)
    .filter(({ is_settlement }) => is_settlement)
    .map(({ days, money, integral, nickname }) =>
      Number(money)
        ? [days, 'balance', Number(money), '短视频奖励', 'reward', nickname]
        : [days, 'score', Number(integral), '短视频奖励', 'reward', nickname],
    ),
)
/**
 * A copy, so that rows added by reportWatched stay out of pastAwards, from which the past
 * movements are made.
 */
const awards = perMember<Award[]>(member => [...pastAwards(member)])

/** Commissions of creators for orders that came from their videos. */
const sales = programme({
  title: '短视频带货奖励',
  kind: 'video',
  account: 'balance',
  // Buying through one's own video earns nothing, nor does an order without a known video. A
  // payment of 200 gives the author 16.
  shares({ video, buyer }, paid) {
    const by = video && videos().find(({ id }) => id === video)?.by
    return by && by !== buyer ? [{ to: by, amount: paid * COMMISSION }] : []
  },
})

const salesOf = (member: Member) =>
  sales(member)
    .filter(({ isLost }) => !isLost)
    .map(({ order, amount, isSettled }): Award => {
      const { avatar, nickname } = memberById(order.buyer)
      return {
        kind: 0,
        avatar_url: avatar,
        nickname,
        user_id: order.buyer,
        created_at: order.created_at,
        goods_name: order.detail![0]!.goods_info.name,
        order_no: order.order_no,
        total_price: yuan(paidForGoods(order)),
        money: yuan(amount),
        is_settlement: Number(isSettled),
      }
    })
const allAwards = (member: Member) => [...salesOf(member), ...awards(member)]

const awarded = (rows: Award[]) => total(rows, ({ money = 0 }) => money)
/** A member's income from their own videos and from watching others. */
export const videoIncome = (member: Member) => awarded(allAwards(member))

/** For watching a video to its end. */
const REWARD = { money: 0.2, points: 5 }

answer(shortVideoApi.reportWatched, ({ video_id }, { member }) => {
  const video = videos().find(({ id }) => id === Number(video_id))
  // Cases without a reward answer with zeros instead of refusing, so the player can report any
  // video.
  if (!video?.award || video.by === member.id || video.seen.has(member.id)) return { balance: 0, integral: 0 }
  // Marking the video as seen is what limits the reward to once per member and video.
  video.seen.add(member.id)
  const [money, integral] = [REWARD.money, REWARD.points]
  move(member, 'balance', money, '观看短视频奖励', 'reward')
  move(member, 'score', integral, '观看短视频奖励', 'reward')
  // Each row shows either money or points.
  for (const gain of [
    { money: yuan(money), integral: 0 },
    { money: '0.00', integral },
  ])
    awards(member).unshift({
      kind: ViewAwardType.watching,
      avatar_url: member.avatar,
      nickname: member.nickname,
      user_id: member.id,
      created_at: daysAgo(0),
      ...gain,
      is_settlement: 1,
    })
  return { balance: yuan(money), integral }
})
/**
 * Award times are numbers or text. Both are cut to the date, the form that dayText gives for
 * today.
 */
const dayOf = (time: string | number) => (typeof time === 'number' ? timeText(time) : time).slice(0, 10)

answer(shortVideoApi.awards, (_, { member }) => {
  const all = allAwards(member)
  const today = dayText(daysAgo(0))
  return {
    avatar_url: member.avatar,
    nickname: member.nickname,
    user_id: member.id,
    unsettled: awarded(all.filter(award => !award.is_settlement)),
    settled: awarded(all.filter(award => award.is_settlement)),
    sum_award: awarded(all.filter(award => dayOf(award.created_at) === today)),
    yt_award: awarded(all),
  }
})
answer(shortVideoApi.salesAwards, ({ page, limit }, { member }) =>
  pageOf(
    allAwards(member).filter(({ kind }) => !kind),
    page,
    limit,
  ),
)
answer(shortVideoApi.watchingAwards, ({ page, limit, look_type = ViewAwardType.watching }, { member }) =>
  pageOf(
    allAwards(member).filter(({ kind }) => kind === Number(look_type)),
    page,
    limit,
  ),
)
