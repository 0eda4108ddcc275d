/*
 * Makes up a starting set of reviews for goods and keeps it in memory with those that members add.
 * The set is derived from the goods' own data without randomness, so neighbouring ids differ but
 * repeated runs agree. reviewsOf builds it on first access and then returns the same stored array,
 * which addReview extends at the front. reviewPage filters and counts whatever list it is given.
 */
import type { Comment, GoodsComment } from '../src/server/goods.ts'
import { pageOf, refuse } from './answer.ts'
import { DAY, dayText, now } from './clock.ts'
import { findGoods } from './goods.ts'
import { initialMembers, type Member } from './members.ts'
import { picture } from './pictures.ts'

/** Review texts, by first-level category. */
const textsByCategory: Record<number, string[]> = {
  1: [
    '面料很舒服，版型也正，165 穿 M 码刚刚好，同事都来问链接。',
    '颜色和图片几乎没有差别，做工细致，没有线头。',
    '洗过两次没有变形，打算再买一件换着穿。',
  ],
  2: [
    '做工比想象中好，细节都处理得很干净，日常出门很百搭。',
    '大小合适，用了一周很顺手，朋友也下单了。',
    '质感在线，没有异味，走了一整天也不累。',
  ],
  3: [
    '用了两周才来评价，运行很稳，续航比上一台强多了。',
    '开箱有惊喜，手感扎实，连接也快，推荐。',
    '客服很耐心，教了我设置方法，老人也能用明白。',
  ],
  4: [
    '声音很小，晚上用也不吵，操作一看就会。',
    '用了一个月，省下不少时间，早该买了。',
    '比商场便宜，功能一样不少，包装也很结实。',
  ],
  5: [
    '摆在家里一下子就有感觉了，颜色温柔，做工也好。',
    '包了三层泡沫，一点没磕碰，用着很顺手。',
    '质量对得起价格，妈妈看了也说好，准备再添一件。',
  ],
  6: [
    '敏感肌用着没问题，味道淡淡的，很舒服。',
    '日期新鲜，用了一周状态稳定，会回购。',
    '包装精致，送闺蜜很合适，她很喜欢。',
  ],
  7: [
    '很新鲜，家里人都喜欢，已经是第三次买了。',
    '包装严实，没有破损，味道纯正，不会太甜。',
    '日期很近，带去办公室和同事分享正好。',
  ],
  8: ['收到就爱不释手，做工放心，没有味道。', '和描述一致，细节用心，值得这个价。', '送朋友的生日礼物，对方很惊喜。'],
}
/** For any goods. */
const anything = [
  '物流很快，第二天就到了，包装完好。',
  '整体满意，就是快递放得有点远。',
  '一般般，没有期待中那么好，但也能用。',
]
/** Second sentences. */
const further = [
  '物流也快，隔天就送到门口。',
  '已经推荐给同事了。',
  '活动价入手，很划算。',
  '家里人看了也说好。',
  '第二次买了，一如既往。',
  '客服回复很及时，点个赞。',
]
/**
 * Needs at least as many entries as `further`, because firstReviews reads both with the same
 * index.
 */
const brief = [
  '很满意，下次还来。',
  '和描述的一样，好评。',
  '不错，值得买。',
  '还没用，看着挺好。',
  '一直买这家。',
  '包装好，发货快。',
]
/** Review texts for services, without parcels. */
const serviceTexts = [
  '准时开始，没有等，全程很细心。',
  '师傅很耐心，每一步都会先问一声。',
  '店里干净安静，时间过得很快。',
  '预约方便，改期也好说。',
  '离家近，下次还约这家。',
  '到的时候还在忙，多等了十分钟。',
]
/**
 * Four endings on five pleased texts, plus the six plain texts, make at most 26 reviews for a
 * service.
 */
const furtherForServices = ['已经推荐给同事了。', '活动价很划算。', '第二次来了，一如既往。', '店员都很客气。']
const surnames = [...'林周许陈苏何唐顾王李张刘赵黄吴徐孙马朱胡']
const replies = ['感谢您的认可，期待您再次光临！', '谢谢您的建议，我们会和快递沟通改进。']

const day = (ago: number) => dayText(now() - ago * DAY)

/** Rotates a list, so that neighbouring goods have different reviews. */
const turned = <One>(list: One[], by: number) => list.map((_, at) => list[(at + by) % list.length]!)

function firstReviews(goodsId: number): Comment[] {
  const { category, pictures, sales, unit } = findGoods(goodsId)
  const isVisit = unit === '次'
  // Dropping the last digit gives the first level: category 23 uses the texts under 2.
  const fitting = textsByCategory[Math.floor(category / 10)]!
  const more = further.flatMap((end, at) => [
    fitting[at % fitting.length]! + end,
    brief[at]!,
    fitting[(at + 1) % 2]! + end,
  ])
  const [pleased, late] = [turned(serviceTexts.slice(0, 5), goodsId), serviceTexts[5]!]
  const endings = turned(['', ...further], goodsId)
  // The order matters, as stars and replies go by position. Index 5 gets three stars and holds the
  // late start or, for goods, the last of `anything`; index 4 holds the remark about the courier,
  // which the second reply answers. The Set drops repeats, such as the fourth ending, which `more`
  // joins to the first text twice.
  const all = isVisit
    ? [...pleased, late, ...furtherForServices.flatMap(end => pleased.map(text => text + end))]
    : [
        ...new Set([
          ...turned(fitting, goodsId).map((text, at) => text + endings[at]!),
          ...anything,
          ...turned(more, goodsId * 5),
        ]),
      ]
  // Between 20 and 30 reviews, but no more than buyers.
  const words = all.slice(0, Math.min(sales, 20 + (goodsId % 11)))
  return words.map((content, at) => {
    // Steps of 3 through 20 surnames repeat none within 20 reviews.
    const buyer = goodsId + at * 3
    return {
      avatar: initialMembers[buyer % initialMembers.length]!.avatar,
      nickname: `${surnames[buyer % surnames.length]}**`,
      // The sixth buyer isn't quite happy; of the others every fifth gives four stars.
      score: at === 5 ? 3 : at % 5 === 4 ? 4 : 5,
      content,
      time: day(at * 4 + (goodsId % 5) + 1),
      pic_url: at < 2 ? pictures.slice(0, 3 - at).map(picture) : [],
      reply_content: at === 0 ? replies[0] : at === 4 && !isVisit ? replies[1] : '',
    }
  })
}

const reviews = new Map<number, Comment[]>()

/** All reviews of some goods, newest first. */
export function reviewsOf(goodsId: number | string): Comment[] {
  // The id from the goods is the key, so "5" and 5 share one list.
  const id = findGoods(goodsId).id
  if (!reviews.has(id)) reviews.set(id, firstReviews(id))
  return reviews.get(id)!
}

/**
 * Goes to the front to keep the newest first. The fields after the spread win, so an empty text
 * becomes the stock sentence.
 */
export function addReview(member: Member, goodsId: number, review: Pick<Comment, 'score' | 'content' | 'pic_url'>) {
  reviewsOf(goodsId).unshift({
    ...review,
    avatar: member.avatar,
    nickname: `${member.nickname[0]}**`,
    content: review.content || '此用户没有填写评价。',
    time: day(0),
    reply_content: '',
  })
}

/** By the stars that they have. */
const kinds = [
  { name: '全部', holds: () => true },
  { name: '好评', holds: (score: number) => score >= 4 },
  { name: '中评', holds: (score: number) => score === 3 },
  { name: '差评', holds: (score: number) => score < 3 },
]

/** A page of reviews with the counts for each rating. */
export function reviewPage(all: Comment[], status = 0, page = 1, limit = 10): GoodsComment {
  const of = ({ holds }: (typeof kinds)[number]) => all.filter(({ score }) => holds(Number(score)))
  // Counts cover the whole list, whatever the status. 19 good reviews of 20 give a rate of 95; an
  // empty list gives 100 instead of dividing by zero.
  return {
    comments: pageOf(of(kinds[status] ?? refuse('没有这类评价')), page, limit).list,
    comment_count: kinds.map((kind, index) => ({ index, name: kind.name, count: of(kind).length })),
    good_rate: all.length ? Math.round((of(kinds[1]!).length / all.length) * 100) : 100,
  }
}
