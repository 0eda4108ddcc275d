import {
  type BusinessCard,
  businessCardApi,
  CardAction,
  type CardForm,
  type CardOffer,
} from '../../src/server/business-card.ts'
import { EntrySource } from '../../src/server/goods.ts'
import { answer, pageOf, perMember, refuse, sharedList } from '../answer.ts'
import { DAY, now, timeText } from '../clock.ts'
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
  owner: number
  tags: KeptTag[]
  likedBy: Set<number>
  at: number
}

/** A visitor's action on a card. */
export interface Track {
  owner: number
  visitor: number
  action: '查看' | '转发' | '复制' | '点赞'
  what: '名片' | '电话号码'
  at: number
}

/** Allows a member to create a card of the company. */
const COMMAND = '8888'
const company = { company_name: 'Orvane 商城', company_address: '杭州市西湖区文三路 100 号' }
export const departments = [
  { id: 1, name: '销售部' },
  { id: 2, name: '市场部' },
]
const positions = [
  { id: 1, name: '销售经理', bcpid: 1 },
  { id: 2, name: '销售顾问', bcpid: 1 },
  { id: 3, name: '市场专员', bcpid: 2 },
]

let count = 100
const tagOf = (name: string): KeptTag => ({ id: ++count, name, likedBy: new Set() })

export const cards = sharedList<KeptCard>(() =>
  initialMembers.slice(0, 4).map(({ id, nickname, mobile, avatar }) => ({
    id,
    owner: id,
    head_img: avatar,
    full_name: nickname,
    position_id: id === 1 ? 1 : id === 4 ? 3 : 2,
    department_id: id === 4 ? 2 : 1,
    mobile,
    email: `card${id}@example.com`,
    company_address: company.company_address,
    landline: '0571-88000000',
    introduction: '用心挑选每一件好物，有需要随时联系我。',
    images: [picture('banner-1.webp')],
    videos: '',
    tags: ['专业', '热情'].map(tagOf),
    likedBy: new Set([2, 3].filter(one => one !== id)),
    at: now() - id * 9 * DAY,
  })),
)

export const tracks = sharedList<Track>(() =>
  initialMembers.slice(1, 7).flatMap(({ id }) => [
    { owner: 1, visitor: id, action: '查看', what: '名片', at: now() - id * 20000 },
    { owner: 1, visitor: id, action: '复制', what: '电话号码', at: now() - id * 20000 - 300 },
  ]),
)

export const businessCard = (member: Member) => cards().find(({ owner }) => owner === member.id)
export const ownCard = (member: Member) => businessCard(member) ?? refuse('您还没有名片')
const findCard = (id: number | string) => cards().find(card => card.id === Number(id)) ?? refuse('名片不存在')
export const positionOf = ({ position_id }: KeptCard) => positions.find(({ id }) => id === position_id)?.name ?? ''
export const shareTitleOf = ({ full_name }: KeptCard) => `您好，我是${full_name}，这是我的名片`

export const note = (card: KeptCard, visitor: Member, action: Track['action'], what: Track['what'] = '名片') => {
  if (card.owner !== visitor.id) tracks().unshift({ owner: card.owner, visitor: visitor.id, action, what, at: now() })
}

function recordOf(card: KeptCard, member: Member): BusinessCard {
  const { owner, tags, likedBy, at: _, ...rest } = card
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
    role_id: owner === 1 ? 1 : 3,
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
        created_at: timeText(card.at),
      })),
    page,
  ),
)
answer(businessCardApi.detail, ({ id }, { member }) => {
  const card = id ? findCard(id) : ownCard(member)
  note(card, member, '查看')
  return recordOf(card, member)
})

const toggle = (likes: Set<number>, { id }: Member) => void (likes.delete(id) || likes.add(id))
answer(businessCardApi.like, ({ id }, { member }) => {
  const card = findCard(id)
  toggle(card.likedBy, member)
  if (card.likedBy.has(member.id)) note(card, member, '点赞')
  return null
})
answer(businessCardApi.likeTag, ({ id }, { member }) => {
  const tags = cards().flatMap(card => card.tags)
  toggle((tags.find(tag => tag.id === Number(id)) ?? refuse('标签不存在')).likedBy, member)
  return null
})
answer(businessCardApi.addAction, ({ model_id, track_type }, { member }) => {
  if (Number(track_type) === CardAction.numberCopied) note(findCard(model_id), member, '复制', '电话号码')
  else note(findCard(model_id), member, '转发')
  return null
})

const invited = perMember(() => ({ is: false }))
answer(businessCardApi.toEdit, (ask, { member }) => {
  if ('id' in ask) {
    const card = ownCard(member)
    return card.id === Number(ask.id) ? recordOf(card, member) : refuse('只能编辑自己的名片')
  }
  if (ask.card_token !== COMMAND) refuse('添加命令有误')
  invited(member).is = true
  return {
    ...company,
    id: businessCard(member)?.id,
    department_id: 0,
    position_id: 0,
    department_list: departments,
    position_list: positions,
    company_img: JSON.stringify([{ company_img: picture('banner-1.webp') }]),
  } satisfies CardOffer
})

function fill(card: KeptCard, { tag, ...sent }: CardForm) {
  const { wechat_qrcode: _, ...form } = sent
  if (!form.full_name.trim()) refuse('请输入姓名')
  if (!/^1\d{10}$/.test(form.mobile)) refuse('手机号格式有误')
  if (form.images.length > 8) refuse('最多只能上传8张')
  const removed = tag.map(one => Number(one.id))
  const added = tag.filter(one => !one.id).map(one => tagOf(one.name))
  // The form can't change these.
  const { id, owner, likedBy, at } = card
  Object.assign(card, form, {
    id,
    owner,
    likedBy,
    at,
    tags: [...card.tags.filter(one => !removed.includes(one.id)), ...added],
  })
}
answer(businessCardApi.create, (form, visit) => {
  const { member } = visit
  if (!invited(member).is) refuse('请先输入添加命令')
  if (businessCard(member)) refuse('你已创建了名片！')
  const card = { id: ++count, owner: member.id, tags: [], likedBy: new Set(), at: now() } as unknown as KeptCard
  fill(card, form)
  cards().unshift(card)
  visit.msg = '创建成功'
  return null
})
answer(businessCardApi.save, (form, visit) => {
  const card = ownCard(visit.member)
  if (card.id !== Number(form.id)) refuse('只能编辑自己的名片')
  fill(card, form)
  visit.msg = '保存成功'
  return null
})

const safe = (text: string) => text.replace(/[<>&]/g, '')
answer(businessCardApi.poster, (_, visit) => {
  const card = ownCard(visit.member)
  const code = pageCode(
    `/plugins/business-card/index?source=${EntrySource.card}&id=${card.id}&pid=${visit.member.id}`,
    visit,
  )
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="900" font-family="'PingFang SC','Noto Sans CJK SC',sans-serif">
<rect width="750" height="900" fill="#fff"/><rect width="750" height="240" fill="#bc0100"/>
<text x="60" y="120" font-size="56" font-weight="700" fill="#fff">${safe(card.full_name).slice(0, 12)}</text>
<text x="60" y="180" font-size="30" fill="#fff">${company.company_name} · ${positionOf(card)}</text>
<image href="${code}" x="175" y="300" width="400" height="400"/>
<text x="375" y="780" font-size="30" text-anchor="middle" fill="#555">扫一扫，收下我的名片</text></svg>`
  return { pic_url: `data:image/svg+xml,${encodeURIComponent(svg)}` }
})
