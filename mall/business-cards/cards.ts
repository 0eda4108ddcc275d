import {
  type BusinessCard,
  businessCardApi,
  CardAction,
  type CardForm,
  type CompanyData,
  leadingRoles,
} from '../../src/server/business-card.ts'
import { LinkSource } from '../../src/server/goods.ts'
import { answer, pageOf, perMember, refuse, sharedList } from '../answer.ts'
import { DAY, HOUR, MINUTE, now, timeText } from '../clock.ts'
import { stock } from '../goods.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { pageCode } from '../posters.ts'

interface KeptTag {
  id: number
  name: string
  likedBy: Set<number>
}

export interface KeptCard extends Omit<CardForm, 'tag' | 'id' | 'wechat_qrcode'> {
  id: number
  /** The member's id. */
  owner: number
  tags: KeptTag[]
  likedBy: Set<number>
  createdAt: number
}

/** A visitor's action on a card. */
export interface Track {
  owner: number
  visitor: number
  action: '查看' | '转发' | '复制' | '点赞'
  object: '名片' | '电话号码'
  time: number
}

/** The code word that allows a member to create a card of the company. */
const COMMAND = '8888'
const company = { company_name: 'Orvane 商城', company_address: '杭州市西湖区文三路 100 号' }
const Department = { sales: 1, marketing: 2 } as const
export const departments = [
  { id: Department.sales, name: '销售部' },
  { id: Department.marketing, name: '市场部' },
]
const Position = { salesManager: 1, salesAdviser: 2, marketer: 3 } as const
/** A role that sees only its own card's figures. */
const EMPLOYEE_ROLE = 3
/** `bcpid` is the department. */
const positions = [
  { id: Position.salesManager, name: '销售经理', bcpid: Department.sales },
  { id: Position.salesAdviser, name: '销售顾问', bcpid: Department.sales },
  { id: Position.marketer, name: '市场专员', bcpid: Department.marketing },
]

/** Cards and tags added at runtime have higher ids than the initial ones. */
let lastId = 100
const newTag = (name: string): KeptTag => ({ id: ++lastId, name, likedBy: new Set() })

/** The member whose card belongs to the head of the company. */
export const HEAD_OF_COMPANY = 1
/** Works in the marketing department; the other initial owners work in sales. */
const MARKETER = 4
/** The first members have a card from the beginning. */
const INITIAL_CARDS = 4

export const cards = sharedList<KeptCard>(() =>
  initialMembers.slice(0, INITIAL_CARDS).map(({ id, nickname, mobile, avatar }) => ({
    id,
    owner: id,
    head_img: avatar,
    full_name: nickname,
    position_id:
      id === HEAD_OF_COMPANY ? Position.salesManager : id === MARKETER ? Position.marketer : Position.salesAdviser,
    department_id: id === MARKETER ? Department.marketing : Department.sales,
    mobile,
    email: `card${id}@example.com`,
    company_address: company.company_address,
    landline: '0571-88000000',
    introduction: '用心挑选每一件好物，有需要随时联系我。',
    images: [picture('banner-1.webp')],
    videos: '',
    tags: ['专业', '热情'].map(newTag),
    likedBy: new Set([2, 3].filter(liker => liker !== id)),
    createdAt: now() - id * 9 * DAY,
  })),
)

/** The actions on all cards, the newest first. Six other members have visited the first card. */
export const tracks = sharedList<Track>(() =>
  initialMembers.slice(1, 7).flatMap(({ id }) => [
    { owner: HEAD_OF_COMPANY, visitor: id, action: '查看', object: '名片', time: now() - id * 5 * HOUR },
    {
      owner: HEAD_OF_COMPANY,
      visitor: id,
      action: '复制',
      object: '电话号码',
      time: now() - id * 5 * HOUR - 5 * MINUTE,
    },
  ]),
)

export const businessCard = (member: Member) => cards().find(({ owner }) => owner === member.id)
export const ownCard = (member: Member) => businessCard(member) ?? refuse('您还没有名片')
const findCard = (id: number | string) => cards().find(card => card.id === Number(id)) ?? refuse('名片不存在')
export const positionOf = ({ position_id }: KeptCard) => positions.find(({ id }) => id === position_id)?.name ?? ''
export const shareTitleOf = ({ full_name }: KeptCard) => `您好，我是${full_name}，这是我的名片`

/** Adds an action to the radar of the card's owner. The owner's own actions don't count. */
const addTrack = (card: KeptCard, visitor: Member, action: Track['action'], object: Track['object'] = '名片') => {
  if (card.owner !== visitor.id)
    tracks().unshift({ owner: card.owner, visitor: visitor.id, action, object, time: now() })
}

function recordOf(card: KeptCard, member: Member): BusinessCard {
  const { owner, tags, likedBy, createdAt: _, ...rest } = card
  const visitors = [...new Set(tracks().flatMap(track => (track.owner === owner ? [track.visitor] : [])))]
  return {
    ...rest,
    ...company,
    company_address: card.company_address,
    user_id: owner,
    position: { id: card.position_id, name: positionOf(card) },
    department: departments.find(({ id }) => id === card.department_id)!,
    company_logo: picture('logo.webp'),
    visitors: visitors.length,
    likes: likedBy.size,
    is_like: Number(likedBy.has(member.id)),
    role_id: owner === HEAD_OF_COMPANY ? leadingRoles[0]! : EMPLOYEE_ROLE,
    browsing_history: {
      total: visitors.length,
      list: visitors.map(id => ({
        user: { avatar_url: memberById(id).avatar },
        my_card_id: businessCard(memberById(id))?.id ?? 0,
      })),
    },
    tag: tags.map(tag => ({
      id: tag.id,
      name: tag.name,
      likes: tag.likedBy.size,
      is_like: Number(tag.likedBy.has(member.id)),
    })),
    // Every owner recommends the same products.
    goods_list: stock.slice(0, 4).map(({ id, name, pictures, price }) => ({
      id,
      name,
      cover_pic: picture(pictures[0]!),
      price: yuan(price),
    })),
    app_share_title: shareTitleOf(card),
  }
}

answer(businessCardApi.list, ({ keywords = '', page }) =>
  pageOf(
    cards()
      .filter(({ full_name }) => full_name.includes(keywords))
      .map(card => ({
        id: card.id,
        company_name: company.company_name,
        full_name: card.full_name,
        position_name: positionOf(card),
        mobile: card.mobile,
        email: card.email,
        head_img: card.head_img,
        created_at: timeText(card.createdAt),
      })),
    page,
  ),
)
answer(businessCardApi.detail, ({ id }, { member }) => {
  const card = id ? findCard(id) : ownCard(member)
  addTrack(card, member, '查看')
  return recordOf(card, member)
})

const toggle = (likes: Set<number>, { id }: Member) => void (likes.delete(id) || likes.add(id))
answer(businessCardApi.like, ({ id }, { member }) => {
  const card = findCard(id)
  toggle(card.likedBy, member)
  if (card.likedBy.has(member.id)) addTrack(card, member, '点赞')
  return null
})
answer(businessCardApi.likeTag, ({ id }, { member }) => {
  const tags = cards().flatMap(card => card.tags)
  toggle((tags.find(tag => tag.id === Number(id)) ?? refuse('标签不存在')).likedBy, member)
  return null
})
answer(businessCardApi.addAction, ({ model_id, track_type }, { member }) => {
  if (Number(track_type) === CardAction.numberCopied) addTrack(findCard(model_id), member, '复制', '电话号码')
  else addTrack(findCard(model_id), member, '转发')
  return null
})

/** Whether the member has typed the right command. */
const invitation = perMember(() => ({ isAccepted: false }))
answer(businessCardApi.toEdit, (ask, { member }) => {
  if ('id' in ask) {
    const card = ownCard(member)
    return card.id === Number(ask.id) ? recordOf(card, member) : refuse('只能编辑自己的名片')
  }
  if (ask.card_token !== COMMAND) refuse('添加命令有误')
  invitation(member).isAccepted = true
  return {
    ...company,
    id: businessCard(member)?.id,
    department_id: 0,
    position_id: 0,
    department_list: departments,
    position_list: positions,
    company_img: JSON.stringify([{ company_img: picture('banner-1.webp') }]),
  } satisfies CompanyData
})

function fillCard(card: KeptCard, request: CardForm) {
  const { tag, wechat_qrcode: _, ...form } = request
  if (!form.full_name.trim()) refuse('请输入姓名')
  if (!/^1\d{10}$/.test(form.mobile)) refuse('手机号格式有误')
  if (form.images.length > 8) refuse('最多只能上传8张')
  const removedIds = tag.map(({ id }) => Number(id))
  const added = tag.filter(({ id }) => !id).map(({ name }) => newTag(name))
  // The form may carry other values for these fields, but can't change them.
  const { id, owner, likedBy, createdAt } = card
  Object.assign(card, form, {
    id,
    owner,
    likedBy,
    createdAt,
    tags: [...card.tags.filter(({ id }) => !removedIds.includes(id)), ...added],
  })
}
answer(businessCardApi.create, (form, visit) => {
  const { member } = visit
  if (!invitation(member).isAccepted) refuse('请先输入添加命令')
  if (businessCard(member)) refuse('你已创建了名片！')
  const card = { id: ++lastId, owner: member.id, tags: [], likedBy: new Set(), createdAt: now() } as unknown as KeptCard
  fillCard(card, form)
  cards().unshift(card)
  visit.msg = '创建成功'
  return null
})
answer(businessCardApi.save, (form, visit) => {
  const card = ownCard(visit.member)
  if (card.id !== Number(form.id)) refuse('只能编辑自己的名片')
  fillCard(card, form)
  visit.msg = '保存成功'
  return null
})

const withoutMarkup = (text: string) => text.replace(/[<>&]/g, '')
answer(businessCardApi.poster, (_, visit) => {
  const card = ownCard(visit.member)
  const code = pageCode(
    `/plugins/business-card/index?source=${LinkSource.card}&id=${card.id}&pid=${visit.member.id}`,
    visit,
  )
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="900" font-family="'PingFang SC','Noto Sans CJK SC',sans-serif">
<rect width="750" height="900" fill="#fff"/><rect width="750" height="240" fill="#bc0100"/>
<text x="60" y="120" font-size="56" font-weight="700" fill="#fff">${withoutMarkup(card.full_name).slice(0, 12)}</text>
<text x="60" y="180" font-size="30" fill="#fff">${company.company_name} · ${positionOf(card)}</text>
<image href="${code}" x="175" y="300" width="400" height="400"/>
<text x="375" y="780" font-size="30" text-anchor="middle" fill="#555">扫一扫，收下我的名片</text></svg>`
  return { pic_url: `data:image/svg+xml,${encodeURIComponent(svg)}` }
})
