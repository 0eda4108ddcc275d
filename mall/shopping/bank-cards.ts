import { bankCardApi } from '../../src/server/bank-card.ts'
import type { BankCard } from '../../src/server/payment.ts'
import { quickPayApi } from '../../src/server/quick-pay.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { maskMobile, type Member, initialMembers } from '../members.ts'
import { picture } from '../pictures.ts'
import { checkCode, sendCode } from '../sms.ts'

/** Icons and backgrounds for the cards of some banks. */
const bankPictures: Record<string, [icon: string, face: string]> = {
  招商银行: ['bank-1.webp', 'card-face-1.webp'],
  中国建设银行: ['bank-2.webp', 'card-face-2.webp'],
  中国农业银行: ['bank.webp', 'card-face-3.webp'],
  中国邮政储蓄银行: ['bank.webp', 'card-face-3.webp'],
  中国工商银行: ['bank.webp', 'card-face-1.webp'],
  中国银行: ['bank.webp', 'card-face-1.webp'],
}

export const newCard = (
  id: number,
  name: string,
  bank_card_no: string,
  card_type_name: string,
  payer_name: string,
): BankCard => {
  const [icon, face] = bankPictures[name] ?? ['bank.webp', 'card-face-2.webp']
  return {
    id,
    bank: name,
    bank_card_no,
    icon: picture(icon),
    back_image: picture(face),
    card_type_name,
    is_auth: 0,
    open_fast_pay: true,
    payer_name,
  }
}

/** Each member's bank cards; those with `is_auth` are signed for quick payment. */
export const bankCards = perMember((member): BankCard[] =>
  initialMembers.includes(member)
    ? [
        { ...newCard(1, '招商银行', '6225880100006688', '储蓄卡', member.nickname), is_auth: 1 },
        newCard(2, '中国建设银行', '6217000010000001234', '储蓄卡', member.nickname),
      ]
    : [],
)

/** The cards that are signed for quick pay. */
export const signedCards = (member: Member) =>
  bankCards(member)
    .filter(({ is_auth }) => is_auth)
    .map(({ id, bank, bank_card_no, icon }) => ({ card_id: id, bank, bank_card_no, icon }))

const findCard = (member: Member, id: number | string) =>
  bankCards(member).find(card => card.id === Number(id)) ?? refuse('银行卡不存在')

/** The phone numbers that SMS codes were sent to, by card and by payment. */
const mobiles = perMember(member => ({
  cards: new Map<number, string>([[1, member.mobile]]),
  payments: new Map<number, string>(),
}))
/** Cards that wait for the SMS code of their signature. */
const awaitingSignature = perMember(() => new Map<number, BankCard>())

export const nextCardId = (member: Member) =>
  Math.max(0, ...bankCards(member).map(({ id }) => id), ...awaitingSignature(member).keys()) + 1

answer(quickPayApi.cards, ({ page, page_size }, { member }) =>
  pageOf(
    bankCards(member).map(card => ({ ...card, is_sign: card.is_auth ? 1 : 0 })),
    page,
    page_size,
  ),
)

/** Code of credit cards, which have a security code. */
const CREDIT_CARD = 'CC'

answer(quickPayApi.addCard, (ask, { member }) => {
  if (!/^\d{16,19}$/.test(ask.card_no)) refuse('银行卡号有误')
  if (!ask.pay_name) refuse('请输入持卡人姓名')
  if (!/^\d{17}[\dX]$/i.test(ask.id_no)) refuse('身份证号码格式有误')
  if (ask.cardType === CREDIT_CARD && !/^\d{3}$/.test(ask.cvv)) refuse('请输入正确的安全码')
  const isSame = ({ bank_card_no }: BankCard) => bank_card_no === ask.card_no
  const known = bankCards(member).find(isSame) ?? [...awaitingSignature(member).values()].find(isSame)
  if (known?.is_auth) refuse('该银行卡已签约')
  sendCode(ask.mobile)
  const card = known ?? newCard(nextCardId(member), ask.bankName, ask.card_no, ask.cardTypeName, ask.pay_name)
  awaitingSignature(member).set(card.id, card)
  mobiles(member).cards.set(card.id, ask.mobile)
  return { card_id: card.id }
})

answer(quickPayApi.sign, ({ card_id, sms_code }, visit) => {
  const { member } = visit
  const card = awaitingSignature(member).get(card_id) ?? refuse('银行卡不存在')
  checkCode(mobiles(member).cards.get(card_id)!, sms_code)
  card.is_auth = 1
  awaitingSignature(member).delete(card_id)
  if (!bankCards(member).includes(card)) bankCards(member).push(card)
  visit.msg = '签约成功'
  return null
})

answer(quickPayApi.unsign, ({ card_id }, { member }) => {
  const card = findCard(member, card_id)
  if (!card.is_auth) refuse('该银行卡未签约')
  card.is_auth = 0
  return null
})

answer(quickPayApi.sendCode, ({ card_id, union_id }, { member }) => {
  if (!findCard(member, card_id).is_auth) refuse('该银行卡未认证，不支持当前交易')
  const mobile = mobiles(member).cards.get(card_id)!
  sendCode(mobile)
  mobiles(member).payments.set(union_id, mobile)
  return { mobile: maskMobile(mobile) }
})

/** Checks the SMS code of a card payment. */
export function checkCardPayment(member: Member, union_id: number, code: string | undefined) {
  checkCode(mobiles(member).payments.get(union_id) ?? refuse('请先获取验证码'), code ?? '')
}

answer(bankCardApi.list, (_, { member }) => ({ list: bankCards(member) }))
answer(bankCardApi.detail, ({ id }, { member }) => findCard(member, id))

answer(bankCardApi.add, (ask, { member }) => {
  if (bankCards(member).some(({ bank_card_no }) => bank_card_no === ask.bank_card_no)) refuse('该银行卡已绑定')
  const { bank_name, bank_card_no, card_type_name, payer_name } = ask
  bankCards(member).push(newCard(nextCardId(member), bank_name, bank_card_no, card_type_name, payer_name))
  return null
})

/** Removes a card from the payout cards and the quick pay cards: they are the same list. */
answer(bankCardApi.remove, ({ id }, { member }) => {
  const card = findCard(member, id)
  if (card.is_auth) refuse('请先解约，再解绑银行卡')
  bankCards(member).splice(bankCards(member).indexOf(card), 1)
  return null
})
