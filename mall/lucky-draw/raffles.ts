/*
 * Answers the requests of the raffle pages: settings, lists, details, joining, a member's own
 * entries and results, and the log and exchange of coins. The handlers keep no state here. They
 * read periods and entries from `periods.ts` and coins, points and balance from the ledger on each
 * request. `raffleOf` gives the list and the detail page the same description of a period, and
 * `entryOf` does so for entries and results. Statuses are derived at that moment and not stored.
 */
import { OrderStatus } from '../../src/server/order.ts'
import {
  ANY_STATUS,
  type Raffle,
  raffleApi,
  type RaffleEntry,
  RaffleEntryStatus,
  RaffleStatus,
} from '../../src/server/raffle.ts'
import { MoneyDirection } from '../../src/server/wallet.ts'
import { convert } from '../account/wallet.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { minuteText, now, timeText } from '../clock.ts'
import { categories } from '../data/catalogue.ts'
import { recordOf } from '../goods.ts'
import { holding, movements } from '../ledger.ts'
import { levels } from '../levels.ts'
import { type Member, memberById } from '../members.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { COINS } from './first-raffles.ts'
import {
  entries,
  entriesOf,
  type Entry,
  findPeriod,
  invite,
  join,
  leftOf,
  type Period,
  periods,
  placesLeft,
  statusOf,
} from './periods.ts'
import { orderOf, prizeOf, timeToClaim } from './prizes.ts'
import { banner, questions, rules } from './raffle-texts.ts'

/**
 * Used in both directions: the coin log sends it as the exchange rate, and `exchange` passes its
 * inverse to `convert`. Changing it here keeps the two in step, but the rule pictures and
 * questions state the number in their own text.
 */
const POINTS_FOR_COIN = 10

// Rounded up: the phone's countdown must not end before the draw.
const secondsTo = (at: number) => Math.max(0, Math.ceil(at - now()))
/**
 * An unknown id makes `memberById` refuse the whole request. Closing an account keeps the member
 * and the nickname, so old entries still find their person.
 */
const personOf = (member: number) => {
  const { avatar, nickname } = memberById(member)
  return { avatar_url: avatar, nickname }
}
/**
 * There are two stars whatever the length of the name: 林小满 becomes 林**.
 */
const maskedName = (member: number) => `${memberById(member).nickname.slice(0, 1)}**`
/**
 * The department is the category number without its last digit: category 34 belongs to department
 * 3. The result is compared with the ids of `categories`.
 */
const departmentOf = ({ prize }: Period) => Math.floor(prize.goods.category / 10)

/**
 * `join_people` counts entries, not codes: one member with five codes adds one. `count_down` is
 * measured on the mall's clock and stays at 0 once the end has passed.
 */
const raffleOf = (period: Period): Raffle => {
  const { id, prize, term, startsAt, endsAt } = period
  return {
    id,
    status: statusOf(period),
    term,
    total_amount: prize.total,
    surplus_amount: leftOf(period),
    limit_amount: prize.limit,
    currency: 1,
    count_down: secondsTo(endsAt),
    start_time: minuteText(startsAt),
    end_time: minuteText(endsAt),
    join_people: entriesOf(period).length,
    goods: prizeOf(prize.goods),
  }
}

// Each rule picture is wrapped in an object whose key repeats the name of the list. The five icons
// fill the one row of five columns, so a sixth would need `rows` or `columns` changed too.
answer(raffleApi.settings, () => ({
  basic: {
    front_name: '夺宝专区',
    rules_looting_imgs: rules.map(rules_looting_imgs => ({ rules_looting_imgs })),
    common_problem: questions,
  },
  banner: { style: 1, height: 280, banners: [{ picUrl: banner, url: '/loot/lootRule/lootRule' }] },
  goods_typesetting: { listStyle: 2 },
  icon: {
    columns: 5,
    rows: 1,
    navs: [
      { name: '分类', icon: picture('nav-01.webp'), url: '/loot/category/category', openType: 'navigate' },
      { name: '夺宝记录', icon: picture('nav-13.webp'), url: '/loot/record/record', openType: 'navigate' },
      { name: '奖品订单', icon: picture('menu-gift.webp'), url: '/loot/orderList/orderList', openType: 'navigate' },
      { name: '夺宝规则', icon: picture('nav-15.webp'), url: '/loot/lootRule/lootRule', openType: 'navigate' },
      { name: '常见问题', icon: picture('menu-service.webp'), url: '/loot/questions/questions', openType: 'navigate' },
    ],
  },
}))

answer(raffleApi.categories, () => {
  // Only categories with a running raffle.
  const used = new Set(
    periods()
      .filter(period => statusOf(period) === RaffleStatus.running)
      .map(departmentOf),
  )
  // Filtering the catalogue, instead of listing the set, keeps the catalogue's order. A category
  // shown here needs at least one child, whose picture it borrows.
  return categories
    .filter(({ id }) => used.has(id))
    .map(({ id, name, children }) => ({ id, name, pic_url: picture(children[0]!.picture) }))
})

// Sorting makes a copy, so the shared list of entries keeps its order. A winning entry changes its
// text but keeps its place, because `at` is the entry's own time and not that of the draw.
answer(raffleApi.news, () =>
  entries()
    .toSorted((entry, other) => other.at - entry.at)
    .slice(0, 10)
    .map(({ member, won, codes, period: { prize, term } }) => ({
      title: won
        ? `恭喜${maskedName(member)}在第${term}期中得${prize.goods.name}`
        : `${maskedName(member)}兑换了${codes.length}个${prize.goods.name}的幸运号码`,
    })),
)

// Request values may arrive as text, hence the conversions. Without a keyword every name matches,
// and a missing or zero `cat_id` switches the category filter off.
answer(raffleApi.zone, ({ status, keyword, cat_id, page, limit }) => {
  const word = String(keyword ?? '').toLowerCase()
  const matches = periods().filter(
    period =>
      statusOf(period) === Number(status) &&
      period.prize.goods.name.toLowerCase().includes(word) &&
      (!Number(cat_id) || departmentOf(period) === Number(cat_id)),
  )
  // The next draw or start comes first; of the drawn ones, the latest.
  const order = Number(status) === RaffleStatus.drawn ? -1 : 1
  // Raffles that haven't started are sorted by their start, the others by their end. With ends at
  // 100 and 200, the difference of -100 puts 100 first; for drawn raffles the factor -1 turns it
  // into 100, and 200 comes first.
  const time = ({ startsAt, endsAt }: Period) => (Number(status) === RaffleStatus.notStarted ? startsAt : endsAt)
  return pageOf(matches.toSorted((period, other) => order * (time(period) - time(other))).map(raffleOf), page, limit)
})

answer(raffleApi.detail, ({ id }, visit) => {
  const period = findPeriod(id)
  const { goods } = period.prize
  const { pic_list, detail } = recordOf(goods)
  const all = entriesOf(period)
  // Guests are sorted out before `visit.member` is used. They get no codes and a holding of 0.
  const own = visit.guest ? undefined : all.find(({ member }) => member === visit.member.id)
  // `goods` must come after the spread, because it replaces the shorter version from `raffleOf`.
  // Its `pic_url` is a JSON string, not an array. `won` holds the winning code itself, so it
  // serves both as the test for a winner and as the code to show.
  return {
    detail: {
      ...raffleOf(period),
      user_currency: visit.guest ? 0 : holding(visit.member, COINS),
      share_title: `${goods.name}，一个哆币就有机会`,
      share_pic: '',
      goods: { ...prizeOf(goods), pic_url: JSON.stringify(pic_list), goods_detail: detail },
    },
    join_list: all.map(({ member }) => ({ avatar_url: personOf(member).avatar_url })),
    my_join: (own?.codes ?? []).map(lucky_code => ({ lucky_code })),
    winner: all.flatMap(({ member, codes, won }) =>
      won ? { ...personOf(member), buy_amount: codes.length, win_time: timeText(period.endsAt), lucky_code: won } : [],
    ),
  }
})

answer(raffleApi.join, ({ activity_id, amount }, visit) => {
  const period = findPeriod(activity_id)
  // Joining comes first: if it throws, neither `invite` nor the success message is reached.
  join(visit.member, period, Number(amount))
  invite(period)
  visit.msg = '夺宝成功'
  return null
})

// Does nothing: `onEveryRequest` draws when the time is up.
answer(raffleApi.draw, () => null)

// A keyword matches part of a nickname or a whole id: "3" finds member 3, but not member 13 by id.
// The filter runs before the paging, so pages are cut from the matches only.
answer(raffleApi.participants, ({ id, keyword, page, limit }) => {
  const word = String(keyword ?? '')
  const rows = entriesOf(findPeriod(id))
    .toSorted((entry, other) => other.at - entry.at)
    .map(({ member, codes, at, won }) => ({
      ...personOf(member),
      user_id: member,
      status: won ? 1 : 0,
      buy_amount: codes.length,
      created_at: timeText(at),
    }))
  return pageOf(
    rows.filter(({ nickname, user_id }) => nickname.includes(word) || String(user_id) === word),
    page,
    limit,
  )
})

/**
 * The order matters, since a drawn period has winners too. An entry whose countdown is over still
 * counts as waiting until its period is marked as drawn.
 */
const entryStatus = ({ period, won }: Entry) => {
  if (won) return RaffleEntryStatus.won
  return period.isDrawn ? RaffleEntryStatus.lost : RaffleEntryStatus.waiting
}
/**
 * `id` is the entry's own and is what `raffleApi.result` looks up; `activity_id` is the period's.
 */
const entryOf = (entry: Entry): RaffleEntry => ({
  id: entry.id,
  activity_id: entry.period.id,
  status: entryStatus(entry),
  count_down: secondsTo(entry.period.endsAt),
  total_amount: entry.period.prize.total,
  join_people: entriesOf(entry.period).length,
  goods: prizeOf(entry.period.prize.goods),
})
const newestEntriesOf = (member: Member) => entriesOf(member).toSorted((entry, other) => other.at - entry.at)

answer(raffleApi.entries, ({ status, page, limit }, { member }) => {
  const ownEntries = newestEntriesOf(member)
  // Counts over all of the member's entries, not the filtered ones, so the three totals stay the
  // same whichever status or page is asked for.
  const count = (wanted: number) => ownEntries.filter(entry => entryStatus(entry) === wanted).length
  return {
    ...pageOf(
      ownEntries.filter(entry => Number(status) === ANY_STATUS || entryStatus(entry) === Number(status)).map(entryOf),
      page,
      limit,
    ),
    status_data: {
      opening_count: count(RaffleEntryStatus.waiting),
      win_count: count(RaffleEntryStatus.won),
      not_win_count: count(RaffleEntryStatus.lost),
    },
  }
})

/**
 * Needs a text for each status that `entryStatus` can return.
 */
const statusTexts = {
  [RaffleEntryStatus.waiting]: '等待开奖',
  [RaffleEntryStatus.won]: '恭喜您，中奖了！',
  [RaffleEntryStatus.lost]: '很遗憾，本期未中奖',
}

answer(raffleApi.result, ({ id }, { member }) => {
  // Only the member's own entries are searched, so the id of somebody else's entry is refused as
  // if it didn't exist.
  const entry = entriesOf(member).find(({ id: entryId }) => entryId === Number(id)) ?? refuse('夺宝记录不存在')
  const { period, codes } = entry
  const claimed = orderOf(entry)?.order
  // `win_lucky_code` lists the winning codes of the whole period and is empty while nobody has
  // won. `is_cash` is 1 only if an order exists and isn't cancelled; a prize without an order and
  // one whose order was cancelled both give 0.
  return {
    ...entryOf(entry),
    status_text: statusTexts[entryStatus(entry)],
    lucky_code: codes.join(','),
    win_lucky_code: entriesOf(period)
      .flatMap(({ won }) => won ?? [])
      .join(','),
    cash_prize_expire: timeToClaim(entry),
    is_cash: claimed && claimed.status !== OrderStatus.cancelled ? 1 : 0,
  }
})

answer(raffleApi.home, (_, { member }) => {
  const ownEntries = entriesOf(member)
  return {
    ...personOf(member.id),
    level_name: levels[member.level]!.name,
    user_jd: member.id,
    balance: yuan(holding(member, 'balance')),
    currency: holding(member, COINS),
    score: holding(member, 'score'),
    join_number: ownEntries.length,
    remain_join_number: placesLeft(member),
    win_number: ownEntries.filter(({ won }) => won).length,
  }
})

// The ledger's amounts carry a sign, while the page gets a size and a direction: -2 is sent as 2
// with `spent`. A movement without a note shows its title alone, without a trailing colon.
answer(raffleApi.coinLog, ({ page, limit }, { member }) => ({
  ...pageOf(
    movements(member)
      .filter(({ account }) => account === COINS)
      .map(({ id, title, note, at, amount, rest }) => ({
        id,
        desc: [title, note].filter(Boolean).join('：'),
        created_at: timeText(at),
        amount: Math.abs(amount),
        type: amount > 0 ? MoneyDirection.received : MoneyDirection.spent,
        current_amount: rest,
      })),
    page,
    limit,
  ),
  exchange_info: { score: holding(member, 'score'), exchange_rate: POINTS_FOR_COIN },
}))

answer(raffleApi.exchange, ({ score }, visit) => {
  // Accepts whole numbers from 1 upwards, written plainly: "30" passes, while "0", "030", "-10"
  // and "1.5" are refused.
  if (!/^[1-9]\d*$/.test(String(score))) refuse('请输入整数积分')
  return convert(visit, 'score', COINS, String(score), 1 / POINTS_FOR_COIN)
})
