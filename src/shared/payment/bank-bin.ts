import { must } from '@/shared/requests/use-action'
import { chooseNamed } from '@/shell/choose'
import { bankPrefixes } from './bank-prefixes'

/** The bank and kind of a card, as its number tells. */
export interface BankBin {
  bankName: string
  bankCode: string
  /** "CC": a credit card. */
  cardType: string
  cardTypeName: string
}

const kinds: Record<string, string> = { DC: '储蓄卡', CC: '信用卡', SCC: '准贷记卡', PC: '预付费卡' }

const issuers = bankPrefixes
  .trim()
  .split('\n')
  .map(line => {
    const [bankCode = '', bankName = '', cardType = '', ...prefixes] = line.split(' ')
    const cardTypeName = kinds[cardType]!
    return { bin: { bankName, bankCode, cardType, cardTypeName }, name: `${bankName} ${cardTypeName}`, prefixes }
  })

/** Finds the longest known prefix of the number. */
function findIssuer(cardNumber: string) {
  for (let digits = 10; digits > 2; digits--) {
    const prefix = cardNumber.slice(0, digits)
    const whole = `${prefix}/${cardNumber.length}`
    const found = issuers.find(({ prefixes }) => prefixes.includes(prefix) || prefixes.includes(whole))
    if (found) return found
  }
  return undefined
}

/** Checks the number's last digit (Luhn), which finds most typing errors. */
function isCardNumber(text: string) {
  const sum = [...text].reverse().reduce((sum, digit, at) => {
    const value = Number(digit) * (at % 2 ? 2 : 1)
    return sum + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

/**
 * The bank and kind of a card, found without sending the number. If its prefix is unknown, the member chooses the bank. Ends
 * the action if the number is invalid.
 */
export async function getBankBin(cardNumber: string): Promise<BankBin> {
  const known = findIssuer(cardNumber)
  if (known) return known.bin
  must(isCardNumber(cardNumber), '银行卡不存在')
  const named = await chooseNamed(issuers, '没有认出这张卡，请选择发卡银行')
  must(named, '请选择发卡银行')
  return named.bin
}
