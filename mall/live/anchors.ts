import { anchor, miniLive } from '../../src/server/live.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { categories as departments } from '../catalogue.ts'
import { clerk } from '../clerk.ts'
import { DAY, dayText, now, timeText } from '../clock.ts'
import { cardOf, findGoods, stock } from '../goods.ts'
import { type Member, memberById } from '../members.ts'
import { isPaid } from '../order-book.ts'
import { orders } from '../orders.ts'
import { picture } from '../pictures.ts'
import { checkCode } from '../sms.ts'
import {
  anchorOf,
  categories,
  goodsOf,
  type Live,
  lives,
  needAnchor,
  newLive,
  ownLive,
  ownLives,
  recordOf,
  salesOf,
  sum,
  watched,
} from './lives.ts'
import { tell } from './messenger.ts'

/** So many orders make somebody fit to become an anchor. */
const ORDERS = 3

const ids = (text: string) => String(text).split(',').filter(Boolean).map(Number)

const boughtBy = (member: Member) => orders(member).filter(isPaid).length
const applications = clerk<null>({
  fault: ({ by }) => boughtBy(by) < ORDERS && `购买满 ${ORDERS} 笔订单后即可成为主播`,
  accept({ by }) {
    const anchor = anchorOf(by)
    const { name, head } = anchor
    Object.assign(anchor, { isAnchor: true, since: now(), name: name || by.nickname, head: head || by.avatar })
  },
})

answer(anchor.application, (_, { member }) => {
  const { isAnchor } = anchorOf(member)
  const last = applications.last(member)
  return {
    is_anchor: isAnchor ? 1 : 0,
    join_type: 3,
    audit_status: last ? Number(last.state === 2) : null,
    remark: last ? last.reason || '资料已提交，请耐心等待审核' : '',
    introduce: '<p>成为主播，把你用过的好东西讲给更多人听：每卖出一件，得到一成佣金。</p>',
    is_can_apply: boughtBy(member) >= ORDERS ? 1 : 0,
    consum: '0',
    order_num: ORDERS,
    goods_list: [1, 12, 58].map(id => {
      const { cover_pic, name, original_price, sales } = cardOf(findGoods(id))
      return { id, cover_pic, name, original_price: String(original_price), virtual_sales: Number(sales) }
    }),
  }
})

answer(anchor.certify, ({ mobile, verify_code }, visit) => {
  const { member } = visit
  if (anchorOf(member).isAnchor || applications.last(member)?.state === 0) refuse('请勿重复提交')
  checkCode(mobile, verify_code)
  applications.send(member, null)
  visit.msg = '提交成功，请等待审核'
  return null
})

answer(anchor.centre, (_, { member }) => {
  const { id, name, head, followers } = needAnchor(member)
  const mine = ownLives(member)
  const sales = salesOf(member)
  const running = mine.find(({ status }) => status === 2)
  return {
    id,
    nick_name: name,
    head_img: head,
    anchor_level: { name: '银牌主播' },
    status: running ? 1 : 0,
    fans_num: followers.size,
    sum_watch_num: sum(mine, watched),
    order_count: new Set(sales.map(({ order }) => order.buyer)).size,
    order_money: sum(sales, ({ amount }) => amount).toFixed(2),
    commission: sum(sales, ({ commission }) => commission).toFixed(2),
    record: running ? recordOf(running) : null,
  }
})

answer(anchor.profile, (_, { member }) => {
  const { name, head, since } = needAnchor(member)
  return {
    head_img: head,
    nick_name: name,
    mobile: member.mobile,
    commission: 10,
    created_at: timeText(since).slice(0, 16),
  }
})
answer(anchor.save, (ask, visit) => {
  const mine = needAnchor(visit.member)
  if ('head_img' in ask) mine.head = String(ask.head_img)
  else if (!String(ask.nick_name).trim() || String(ask.nick_name).length > 20) refuse('昵称为 1 到 20 个字')
  else mine.name = String(ask.nick_name)
  visit.msg = '保存成功'
  return null
})

answer(anchor.categories, () => categories)

answer(anchor.create, ({ cover_img, title, category_id, goods_id }, { member }) => {
  const { showcase } = needAnchor(member)
  if (ownLives(member).some(({ status }) => status === 2)) refuse('你有一场直播正在进行')
  const goods = goods_id ? ids(goods_id) : [...showcase]
  const one = newLive(member.id, { title, cover: cover_img, category: Number(category_id), goods })
  lives().unshift(one)
  return one.id
})

answer(anchor.notice, ({ id }, { member }) => {
  const { cover, title, introduce, category, goods, start } = ownLive(member, id)
  const start_time = timeText(start).slice(0, 16)
  return { cover_img: cover, title, introduce, category_id: category, goods_id: goods.join(), start_time }
})
answer(anchor.saveNotice, ({ id, cover_img, title, introduce, category_id, goods_id, start_time }, { member }) => {
  needAnchor(member)
  const start = Date.parse(String(start_time).replace(' ', 'T')) / 1000
  if (!(start > now())) refuse('开播时间要晚于现在')
  const given = { cover: cover_img, title, introduce, category: Number(category_id), goods: ids(goods_id), start }
  if (!id) lives().unshift(newLive(member.id, given))
  else {
    const one = ownLive(member, id)
    if (one.status !== 0) refuse('直播已经开始，不能修改')
    Object.assign(one, given)
  }
  return null
})
answer(anchor.notices, ({ page }, { member }) => {
  needAnchor(member)
  const mine = ownLives(member).filter(({ status, end }) => status !== 1 && !end)
  return pageOf(
    mine.map(one => recordOf(one, member)),
    page,
  )
})

const remove = (one: Live) => {
  if (one.status === 2) refuse('直播正在进行，不能删除')
  one.hidden = true
}
answer(anchor.deleteNotice, ({ id }, visit) => {
  remove(ownLive(visit.member, id))
  visit.msg = '删除成功'
  return null
})
answer(anchor.deleteHistory, ({ id }, visit) => {
  remove(ownLive(visit.member, id))
  visit.msg = '删除成功'
  return null
})
answer(anchor.history, ({ page }, { member }) => {
  needAnchor(member)
  const mine = ownLives(member).filter(({ end }) => end)
  return {
    live: pageOf(
      mine.map(one => recordOf(one, member)),
      page,
    ),
  }
})

answer(anchor.gifts, ({ page, pagesize, record_id }, { member }) => {
  const of = record_id ? [ownLive(member, record_id)] : ownLives(member)
  const all = of.flatMap(({ gifts }) => gifts).toSorted((one, other) => other.at - one.at)
  return pageOf(
    all.map(({ from, name, money, type, at }) => {
      const { avatar, nickname } = memberById(from)
      const amount = type === 1 ? String(money) : money.toFixed(2)
      return { avatar_url: avatar, nickname, reward_time: timeText(at), name, money: amount, type }
    }),
    page,
    pagesize,
  )
})

/** What each buyer paid, the largest first. */
function spendersOf(rows: ReturnType<typeof salesOf>) {
  const totals = new Map<number, number>()
  for (const { order, amount } of rows) totals.set(order.buyer, (totals.get(order.buyer) ?? 0) + amount)
  return [...totals].toSorted(([, one], [, other]) => other - one)
}
answer(anchor.spenders, ({ record_id, page, pagesize }, { member }) => {
  const rows = spendersOf(salesOf(member, ownLive(member, record_id))).map(([id, total]) => {
    const { avatar, nickname, mobile } = memberById(id)
    const num = total.toFixed(2)
    return { avatar_url: avatar, nickname, mobile: mobile.replace(/^(\d{3})\d{4}/, '$1****'), user_id: id, num }
  })
  return pageOf(rows, page, pagesize)
})

answer(anchor.report, ({ record_id }, { member }) => {
  const one = ownLive(member, record_id)
  const sales = salesOf(member, one)
  const end = one.end || now()
  const steps = 6
  const time = Array.from({ length: steps }, (_, at) =>
    timeText(one.start + ((end - one.start) * (at + 1)) / steps).slice(11, 16),
  )
  /** How a total may have grown. */
  const grown = (total: number) => {
    const shares = [0.1, 0.22, 0.26, 0.2, 0.14]
    const value = shares.map(share => Math.floor(total * share))
    return { time, value: [...value, Math.round(total - sum(value, each => each))] }
  }
  return {
    info: {
      title: one.title,
      start_time: timeText(one.start).slice(0, 16),
      end_time: one.end ? timeText(one.end).slice(0, 16) : '直播中',
      live_time: `${Math.round((end - one.start) / 60)}分钟`,
      watch_num: watched(one),
      like_num: one.likes,
    },
    goods_arr: one.goods.map(id => {
      const of = sales.filter(({ line }) => line.goods_id === id)
      return {
        id,
        name: findGoods(id).name,
        order_num: of.length,
        total_price: sum(of, ({ amount }) => amount).toFixed(2),
        commission: sum(of, ({ commission }) => commission).toFixed(2),
      }
    }),
    order_arr: grown(sales.length),
    attention_arr: grown(Math.min(anchorOf(member).followers.size, 5)),
    watch_arr: grown(watched(one)),
    amount_arr: grown(sum(sales, ({ amount }) => amount)),
  }
})

answer(anchor.fans, (_, { member }) => {
  const fans = [...needAnchor(member).followers].map(memberById)
  const sales = salesOf(member).filter(({ order }) => fans.some(({ id }) => id === order.buyer))
  const spent = new Map(spendersOf(sales))
  const today = dayText()
  const buyersToday = new Set(
    sales.filter(({ order }) => order.created_at.startsWith(today)).map(({ order }) => order.buyer),
  )
  return {
    fans_num: fans.length,
    total_pay_price: sum(sales, ({ amount }) => amount).toFixed(2),
    add_num: 0,
    pay_num: buyersToday.size,
    cancel_num: 0,
    order_num: sales.length,
    fans_detail: {
      list: fans.map(({ id, nickname }) => ({
        id,
        nickname,
        watch_num: ownLives(member).filter(({ watchers }) => watchers.has(id)).length,
        pay_money: (spent.get(id) ?? 0).toFixed(2),
      })),
    },
  }
})

answer(anchor.showcase, ({ page, limit }, { member }) => {
  const { showcase } = needAnchor(member)
  return pageOf(showcase.map(goodsOf), page, limit)
})
answer(anchor.marketCategories, () => departments.map(({ id, name }) => ({ id, name })))
answer(anchor.market, ({ page, cat_id, keyword }, { member }) => {
  needAnchor(member)
  const found = stock.filter(
    ({ category, name, isPutAway }) =>
      !isPutAway && (!Number(cat_id) || Math.floor(category / 10) === Number(cat_id)) && name.includes(keyword || ''),
  )
  return pageOf(
    found.map(({ id }) => goodsOf(id)),
    page,
  )
})
answer(anchor.addGoods, ({ goods_id }, visit) => {
  const { showcase } = needAnchor(visit.member)
  const added = ids(goods_id).filter(id => !showcase.includes(findGoods(id).id))
  showcase.unshift(...added.toReversed())
  const running = ownLives(visit.member).find(({ status }) => status === 2)
  if (running) {
    running.goods.push(...added.filter(id => !running.goods.includes(id)))
    tell(running, 'ANCHOR_GOODSLIST', '橱窗已更新')
  }
  visit.msg = '添加成功'
  return null
})
answer(anchor.removeGoods, ({ goods_id }, visit) => {
  const { showcase } = needAnchor(visit.member)
  const at = showcase.indexOf(Number(goods_id))
  if (at < 0) refuse('商品不在橱窗里')
  showcase.splice(at, 1)
  visit.msg = '删除成功'
  return null
})

const isReceived = (status: number) => [3, 8].includes(status)
answer(anchor.orders, ({ status, active_status, page, limit }, { member }) => {
  needAnchor(member)
  const rows = salesOf(member).filter(({ order }) => {
    if (Number(status) === 2) return isReceived(order.status)
    if (Number(status) === 1) return order.status === Number(active_status)
    return true
  })
  return pageOf(
    rows.map(({ order, line, amount, commission }) => {
      const { nickname, avatar } = memberById(order.buyer)
      const { name, pic_url, attr_list } = line.goods_info
      return {
        order_no: order.order_no,
        created_at: Date.parse(`${order.created_at.replace(' ', 'T')}+08:00`) / 1000,
        username: nickname,
        avatar_url: avatar,
        goods_info: { name, pic_url, attr_list },
        unit_price: amount.toFixed(2),
        commission: commission.toFixed(2),
        is_send: order.status >= 2 ? 1 : 0,
        is_confirm: isReceived(order.status) ? 1 : 0,
        status: isReceived(order.status) ? 1 : 0,
      }
    }),
    page,
    limit,
  )
})
answer(anchor.commission, (_, { member }) => {
  needAnchor(member)
  const rows = salesOf(member)
  const settled = sum(
    rows.filter(({ order }) => isReceived(order.status)),
    ({ commission }) => commission,
  )
  const all = sum(rows, ({ commission }) => commission)
  return [{ sum: all.toFixed(2), frozen: (all - settled).toFixed(2), wallet: settled.toFixed(2) }]
})

const articles = [
  ['第一次开播要准备什么', '<p>一部手机、一盏灯、安静的房间。开播前先看看画面里有没有杂物。</p>'],
  ['怎样把商品放上屏幕', '<p>在直播间点「上架」，再点商品旁的「上屏讲解」，观众就能看到并购买。</p>'],
  ['佣金什么时候结算', '<p>买家确认收货后，佣金从「未结算」变成「已结算」。</p>'],
].map(([title = '', content = ''], at) => ({ id: at + 1, title, content, created_at: now() - (at + 3) * DAY }))
answer(anchor.articles, ({ page }) => pageOf(articles, page))
answer(anchor.article, ({ id }) => articles.find(one => one.id === Number(id)) ?? refuse('文章不存在'))

const rooms = [
  { name: '茶席上的冬天', cover: 'poster-2.webp', host: '许知夏', start: -0.1, live_status: 101 },
  { name: '年货清单一次讲完', cover: 'poster-1.webp', host: '何景行', start: 1, live_status: 102 },
  { name: '给孩子挑一双好鞋', cover: 'poster-3.webp', host: '唐糖', start: -3, live_status: 103 },
].map(({ name, cover, host, start, live_status }, at) => ({
  roomid: at + 1,
  name,
  share_img: picture(cover),
  anchor_name: host,
  start_time: now() + Math.round(start * DAY),
  end_time: now() + Math.round((start + 0.2) * DAY),
  live_status,
}))
answer(miniLive, ({ start, limit }) => ({
  config: {
    name: '小程序直播',
    status: 1,
    msg: '',
    images: [{ pic_url: picture('banner-5.webp'), url: '/pages/coupon/list' }],
    display_type: 1,
  },
  list: { room_info: rooms.slice(Number(start), Number(start) + Number(limit)), errcode: 0 },
}))
