import { must } from '@/shared/requests/use-action'
import { chooseNamed } from '@/shell/choose'
import { bankPrefixes } from './bank-prefixes'

/** The bank and kind of a card, found by the first digits of its number. */
export interface BankBin {
  bankName: string
  bankCode: string
  /** "CC": a credit card. */
  cardType: string
  cardTypeName: string
}

/** The names of the card types in the list of prefixes. */
const kinds: Record<string, string> = { DC: '储蓄卡', CC: '信用卡', SCC: '准贷记卡', PC: '预付费卡' }

const issuers = bankPrefixes
  .trim()
  .split('\n')
  .map(line => {
    const [bankCode = '', bankName = '', cardType = '', ...prefixes] = line.split(' ')
    const cardTypeName = kinds[cardType]!
    return { bin: { bankName, bankCode, cardType, cardTypeName }, name: `${bankName} ${cardTypeName}`, prefixes }
  })

/** Finds the issuer by the longest known prefix of the number. Prefixes have three to ten digits. */
function findIssuer(cardNumber: string) {
  for (let digits = 10; digits >= 3; digits--) {
    const prefix = cardNumber.slice(0, digits)
    // Some prefixes belong to a bank only for numbers of a certain length.
    const prefixAndLength = `${prefix}/${cardNumber.length}`
    const issuer = issuers.find(({ prefixes }) => prefixes.includes(prefix) || prefixes.includes(prefixAndLength))
    if (issuer) return issuer
  }
  return undefined
}

/** Checks the number's last digit (Luhn), which finds most typing errors. */
function isCardNumber(text: string) {
  const checksum = [...text].reverse().reduce((sum, digit, index) => {
    const value = Number(digit) * (index % 2 ? 2 : 1)
    return sum + (value > 9 ? value - 9 : value)
  }, 0)
  return checksum % 10 === 0
}

/**
 * The bank and kind of a card, found without sending the number. If its prefix is unknown, the member chooses the bank, unless
 * the number is mistyped: that ends the action.
 */
export async function getBankBin(cardNumber: string): Promise<BankBin> {
  const issuer = findIssuer(cardNumber)
  if (issuer) return issuer.bin
  must(isCardNumber(cardNumber), '银行卡不存在')
  const chosen = await chooseNamed(issuers, '未能识别发卡银行，请手动选择')
  must(chosen, '请选择发卡银行')
  return chosen.bin
}
