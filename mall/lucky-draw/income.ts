/*
 * Answers requests about what members earn from group draws: shares of a weekly bonus pool,
 * compensation for lost draws and rewards for referred customers, and also keeps their bank cards.
 * Pool payouts come from one fixed table that feeds the ledger, the ranking and the income list
 * alike. Referral rewards are worked out afresh from the joinings by quotasOf. Both the payment
 * through payDues and the quota pages rest on it, so a change there alters what is paid as well as
 * what is shown.
 */
import { DrawOrderStatus, groupDrawApi } from '../../src/server/group-draw.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, dayText, now, timeOf, timeText } from '../clock.ts'
import { holding, addPastMovements } from '../ledger.ts'
import { type Member, memberById, members, initialMembers } from '../members.ts'
import { cents, sum, total, yuan } from '../money.ts'
import { isReceived, paidForGoods } from '../order-book.ts'
import { payDues } from '../programmes.ts'
import { referrerOf } from '../referrals.ts'
import { bankCards, newCard, nextCardId } from '../shopping/bank-cards.ts'
import { activityOf, accountNames } from './activities.ts'
import { type Joining, joinings, MOST, resultsOf, waitingOf } from './draws.ts'

/**
 * The formulas below give 3 to 8 people and 6 to 11 yuan without chance, so the figures agree
 * between runs. Index 1, for example, was paid 9 days ago to 3 + 5 = 8 people at 6 + 7 / 2 = 9.5.
 */
const WEEKS = 12

/** Weekly payouts of the bonus pool. This week's is still to come. */
const shares = Array.from({ length: WEEKS }, (_, week) => ({
  daysAgo: week * 7 + 2,
  people: 3 + ((week * 5) % 6),
  price: 6 + ((week * 7) % 11) / 2,
}))
/**
 * A payout goes to the first `people` of the initial members. Someone who isn't among them has
 * place -1, which would pass the upper bound alone.
 */
const shareOf = (member: Member, { people }: { people: number }) => {
  const place = initialMembers.indexOf(member)
  return place >= 0 && place < people
}
const sharesOf = (member: Member) => shares.filter(share => shareOf(member, share))
/** This week's payout for each member, in yuan. */
const COMING_SHARE = 8.8

addPastMovements(member =>
  sharesOf(member).map(({ daysAgo, price }) => [daysAgo, 'balance', price, '奖金池分红', 'reward']),
)

const paidShares = (member: Member) => sum(sharesOf(member), ({ price }) => price)
const comingShare = (member: Member) => (initialMembers.includes(member) ? COMING_SHARE : 0)

/**
 * Adds the coming share without a check, since the rows are initial members, who are the ones to
 * get it. Other members can ask for the pool page but don't appear in the ranking.
 */
function ranking() {
  const all = joinings()
  return initialMembers
    .map(member => ({
      avatar_url: member.avatar,
      nickname: member.nickname,
      win_num: all.filter(({ buyer, status }) => buyer === member.id && status === DrawOrderStatus.won).length,
      money_sum: yuan(paidShares(member) + COMING_SHARE),
    }))
    .toSorted((one, other) => Number(other.money_sum) - Number(one.money_sum))
}

answer(groupDrawApi.bonusPool, ({ page, pagesize }, { member }) => {
  const all = ranking()
  return {
    ...pageOf(all, page, pagesize),
    app_title: '分红排行榜',
    bonus_pool_sum: total(all, ({ money_sum }) => money_sum),
    pepole_sum: all.length,
    money_sum: yuan(paidShares(member) + comingShare(member)),
    has_money: yuan(paidShares(member)),
    backlog_money: yuan(comingShare(member)),
  }
})
answer(groupDrawApi.bonusLog, ({ page }) =>
  pageOf(
    shares.map(({ daysAgo, people, price }) => ({
      created_at: dayText(now() - daysAgo * DAY),
      money: yuan(people * price),
      user_num: people,
      user_price: yuan(price),
    })),
    page,
  ),
)

const isDrawn = ({ status }: Joining) => status === DrawOrderStatus.won || status === DrawOrderStatus.lost

interface Income {
  money_type: string
  desc: string
  created_at: string
  money: number
  /**
   * The part already paid. It equals `money` for compensation and past shares and is 0 for the
   * coming share.
   */
  has_money: number
  prize_type: string
}

/** A member's income from draws, paid or still to come. */
function incomes(member: Member): Income[] {
  // A joining counts by the number lost in its results, even if its status is won. With 2 lost and
  // a prize of 0.5, the compensation is 1.
  const lost = joinings().filter(joining => joining.buyer === member.id && isDrawn(joining) && resultsOf(joining).lost)
  return [
    ...lost.map(joining => {
      const { activity, order } = joining
      const money = resultsOf(joining).lost * Number(activity.fail_attend_prize)
      const money_type = activity.fail_attend_prize_type
      return {
        money_type,
        desc: `${activity.goods.name}未拼中补偿`,
        created_at: order.pay_at,
        money,
        has_money: money,
        prize_type: 'fail',
      }
    }),
    ...sharesOf(member).map(({ daysAgo, price }) => ({
      money_type: 'balance',
      desc: '奖金池分红',
      created_at: timeText(now() - daysAgo * DAY),
      money: price,
      has_money: price,
      prize_type: 'pool',
    })),
    ...(comingShare(member)
      ? [
          {
            money_type: 'balance',
            desc: '本周奖金池分红',
            created_at: timeText(),
            money: COMING_SHARE,
            has_money: 0,
            prize_type: 'pool',
          },
        ]
      : []),
  ].toSorted((one, other) => other.created_at.localeCompare(one.created_at))
}

answer(groupDrawApi.income, ({ send_type, money_type, page }, { member }) => {
  const all = incomes(member)
  const kind = (type: string) => all.filter(income => income.money_type === type)
  // 'finish' shows what has been paid, another value what is still owed: the coming share of 8.8
  // with 0 paid falls in the second list. The totals below ignore send_type, so they are the same
  // for both lists.
  const shown = kind(money_type).filter(({ money, has_money }) =>
    send_type === 'finish' ? has_money : money > has_money,
  )
  return {
    ...pageOf(
      shown.map(({ money, has_money, desc, created_at, prize_type }) => ({
        desc,
        created_at,
        prize_type,
        money: yuan(money),
        has_money: yuan(has_money),
      })),
      page,
    ),
    money_type_arr: accountNames,
    prize_type_arr: { fail: '未拼中补偿', pool: '奖金池' },
    count_data: Object.fromEntries(
      Object.keys(accountNames).map(type => [
        type,
        {
          total_has_moeny: total(kind(type), ({ has_money }) => has_money),
          total_moeny: total(kind(type), ({ money }) => money),
          money_type: type,
        },
      ]),
    ),
  }
})

answer(groupDrawApi.member, (_, { member }) => {
  // Compensation may go to other accounts, so just the balance is summed. For an initial member
  // the frozen part comes to the coming 8.8.
  const money = incomes(member).filter(({ money_type }) => money_type === 'balance')
  return {
    user: { avatar_url: member.avatar, nickname: member.nickname, id: member.id },
    level_name: member.level ? '金牌团员' : '普通团员',
    can_attend_times: Math.max(0, MOST.waiting - waitingOf(member)),
    frozen_commission: total(money, income => income.money - income.has_money),
    commission: total(money, ({ has_money }) => has_money),
    share_title: '幸运拼团，拼中就发货',
    share_image: '',
    share_desc: '没拼中全额退款，还有补偿',
  }
})

const QUOTA_DAYS = 30

/**
 * Rounding before the division keeps rewards in whole cents: 33.33 paid gives 166.65, rounded to
 * 167, so 1.67.
 */
const REWARD_PERCENT = 5
/** A part of a customer's order, once the customer has received it. */
const rewardOf = ({ order }: Joining) =>
  isReceived(order) ? Math.round(paidForGoods(order) * REWARD_PERCENT) / 100 : 0

/**
 * A winner's referral quota: for some days rewards up to the sum of the order, from the winner's customers who join the
 * same activity.
 */
function quotasOf(member: Member) {
  const all = joinings()
  // Shared by the member's wins, so the first win whose time covers a joining takes it. It
  // compares objects, which works because the wins search the same `all` list.
  const counted = new Set<Joining>()
  return all
    .filter(({ buyer, status }) => buyer === member.id && status === DrawOrderStatus.won)
    .map(won => {
      const from = timeOf(won.order.pay_at)
      const until = from + QUOTA_DAYS * DAY
      const money = paidForGoods(won.order)
      let surplus = money
      const joined = all
        .filter(joining => {
          const { activity, buyer, order } = joining
          // An empty pay_at stays falsy here, so the joining fails isInTime. The window includes
          // `from` and leaves out `until`.
          const paidAt = order.pay_at && timeOf(order.pay_at)
          const isInTime = paidAt && paidAt >= from && paidAt < until
          return activity === won.activity && isDrawn(joining) && isInTime && referrerOf(memberById(buyer)) === member
        })
        // With two wins in the same activity, each customer's order counts once.
        .filter(joining => !counted.has(joining))
        .map(joining => {
          counted.add(joining)
          // Joinings use up the quota in list order. With 3 yuan left, a reward of 4.44 is cut to
          // 3 and later ones become 0, yet they still count as joined.
          const reward = Math.min(surplus, rewardOf(joining))
          // Back to whole cents, as 0.3 - 0.1 would otherwise leave 0.19999999999999998.
          surplus = cents(surplus - reward) / 100
          return { ...joining, reward }
        })
      // `left` is 0 once the time is up, and the handlers below use it as the sign of a running
      // quota.
      return { won, joined, money, surplus, issued: money - surplus, left: Math.max(0, until - now()) }
    })
}

// Orders not yet received have reward 0 and are dropped before confirm_at is read. The joining's
// id serves as key, and `counted` lets it come up once per referrer.
payDues({
  title: '拼团推荐奖励',
  kind: 'lucky_reward',
  dues: () =>
    members.flatMap(member =>
      quotasOf(member)
        .flatMap(({ joined }) => joined)
        .filter(({ reward }) => reward)
        .map(({ id: key, reward: amount, buyer, order }) => ({
          to: member.id,
          key,
          amount,
          at: timeOf(order.confirm_at),
          source: memberById(buyer),
          note: order.order_no,
        })),
    ),
})

answer(groupDrawApi.rewardQuota, (_, { member }) => {
  const all = quotasOf(member)
  // Money left in a quota counts as surplus while time remains and as overdue afterwards; issued
  // money is summed over both.
  const surplus = (rows: typeof all) => total(rows, quota => quota.surplus)
  return {
    total_amount: yuan(holding(member, 'balance')),
    surplus_amount: surplus(all.filter(({ left }) => left)),
    overdue_amount: surplus(all.filter(({ left }) => !left)),
    issued_amount: total(all, ({ issued }) => issued),
    list: all.map(({ won, joined, money, surplus: rest, left }) => ({
      activity_id: won.activity.id,
      activity_name: won.activity.goods.name,
      user_count: new Set(joined.map(({ buyer }) => buyer)).size,
      surplus_time: left,
      // Shown once the time is up.
      status_txt: '已过期',
      money: yuan(money),
      surplus_amount: yuan(rest),
      order_count: joined.length,
    })),
  }
})

answer(groupDrawApi.rewardQuotaOrders, ({ activity_id, page, limit }, { member }) =>
  pageOf(
    quotasOf(member)
      .filter(({ won }) => won.activity.id === Number(activity_id))
      .map(({ won, joined, money, surplus, left }) => ({
        status_txt: left ? '进行中' : '已过期',
        created_at: won.order.pay_at,
        money: yuan(money),
        surplus_amount: yuan(surplus),
        order_count: joined.length,
        surplus_time: left,
      })),
    page,
    limit,
  ),
)
// Gives one row per counted order, those with a reward of 0 included, where the handler above
// gives one row per win.
answer(groupDrawApi.rewardLog, ({ activity_id, page, limit }, { member }) =>
  pageOf(
    quotasOf(member)
      .filter(({ won }) => won.activity === activityOf(activity_id))
      .flatMap(({ joined }) => joined)
      .map(({ buyer, reward, order }) => {
        const { avatar, nickname, id, joinedAt } = members.find(member => member.id === buyer)!
        return {
          avatar_url: avatar,
          nickname,
          child_id: id,
          money: yuan(reward),
          created_at: order.pay_at,
          register_at: timeText(joinedAt),
        }
      }),
    page,
    limit,
  ),
)

answer(groupDrawApi.cards, (_, { member }) => ({ list: bankCards(member) }))
answer(groupDrawApi.addCard, ({ id, payer_name, bank, bank_card_no }, { member }) => {
  const cards = bankCards(member)
  // Accepts 16 or 19 digits, not starting with 0; 17 and 18 digits are refused.
  if (!/^[1-9](\d{15}|\d{18})$/.test(String(bank_card_no))) refuse('请输入正确的银行卡号')
  if (cards.some(card => card.bank_card_no === String(bank_card_no) && card.id !== Number(id))) refuse('该银行卡已添加')
  if (!id) cards.push(newCard(nextCardId(member), bank, String(bank_card_no), '储蓄卡', payer_name))
  else {
    const card = cards.find(card => card.id === Number(id)) ?? refuse('银行卡不存在')
    // A card with the same number stays signed for quick payment.
    const is_auth = card.bank_card_no === String(bank_card_no) ? card.is_auth : 0
    // Changes the card in place, so it keeps its id and its position in the list. is_auth comes
    // last to override the value from newCard.
    Object.assign(card, newCard(card.id, bank, String(bank_card_no), '储蓄卡', payer_name), { is_auth })
  }
  return null
})
answer(groupDrawApi.removeCard, ({ id }, { member }) => {
  const cards = bankCards(member)
  const index = cards.findIndex(card => card.id === Number(id))
  // Without this check, an index of -1 would make splice remove the last card.
  if (index < 0) refuse('银行卡不存在')
  cards.splice(index, 1)
  return null
})
