import { computed } from 'vue'
import { mallSetting } from '@/session/mall-config'
import type { Value } from '@/shell/address'
import type { PagePath } from '@/shell/page-path'
import { back, replace, stack } from '@/shell/stack'
import { must } from '@/shared/requests/use-action'

/** The mall may have closed the pages of the members' cards. */
export const hasCardPages = computed(() => !Number(mallSetting.value?.is_open_card))

/** Whether a page lies right below this one. */
export const isBelow = (path: PagePath) => stack.at(-2)?.path === path

/** Shows a page after something was done for it: the one right below rather than a second one over it. */
export async function returnTo(path: PagePath, query?: Record<string, Value>) {
  if (isBelow(path)) back()
  else await replace(path, query)
}

/** A number as it stands on the card. */
export const inGroups = (cardNumber: string) => cardNumber.replace(/\D/g, '').replace(/\d{4}(?=\d)/g, '$& ')

/** Four digits are enough to know one's own card. */
export const maskedNumber = (cardNumber = '') => `•••• •••• •••• ${cardNumber.slice(-4)}`

/** What a card number tells of its card. */
export interface BankBin {
  bankName: string
  bankCode: string
  /** "CC": a credit card. */
  cardType: 'DC' | 'CC'
  cardTypeName: string
}

/** The first six digits of the cards that the large banks give out. */
const BINS: [bankCode: string, bankName: string, debit: string, credit: string][] = [
  [
    'ICBC',
    '中国工商银行',
    '620058 620516 621225 621226 621227 621281 621288 621558 621559 621618 621670 621721 621722 621723 622200 622202 622203 622208 623062 955880',
    '622230 622231 622232 622233 622234 622235 622237 622238 622239 622240 622245 625330 625331 625332 625858 625859 625860 625865 625866 625899 625900 625915 625916 628288',
  ],
  [
    'ABC',
    '中国农业银行',
    '620059 621282 621336 621619 622840 622841 622843 622844 622845 622846 622847 622848 622849 623018 623206 955990 955991 955992 955993 955994 955995 955996 955997 955998 955999',
    '622836 622837 625170 625171 625336 625826 625827 625996 625997 625998 628268',
  ],
  [
    'BOC',
    '中国银行',
    '456351 601382 620061 621212 621256 621283 621330 621331 621332 621333 621660 621661 621662 621663 621665 621666 621667 621668 621669 621672 621756 621757 621758 621759 621785 621786 621787 621788 621789 621790',
    '622750 622751 622752 622753 622754 622755 622756 622757 622758 622759 622760 622761 622762 622763 622788 625905 625906 625907 625908 625909 625910 628312 628313 628388',
  ],
  [
    'CCB',
    '中国建设银行',
    '620060 621080 621081 621082 621284 621466 621467 621488 621499 621598 621700 622280 622700 622966 622988 623211 623668',
    '622166 622168 625362 625363 625955 625956 625964 625965 625966 628266 628366',
  ],
  [
    'COMM',
    '交通银行',
    '405512 601428 620021 620521 621002 621069 622258 622259 622260 622261 622262',
    '622250 622251 622252 622253 622656 628216 628218',
  ],
  [
    'PSBC',
    '中国邮政储蓄银行',
    '620062 621095 621096 621098 621285 621599 621622 621674 621797 621798 621799 622150 622151 622181 622188 622199 623218 623219 955100',
    '622810 622811 622812 625919 628310',
  ],
  [
    'CMB',
    '招商银行',
    '620520 621286 621299 621483 621485 621486 622580 622588 622598 622609 690755',
    '439188 622575 622576 622577 622578 622579 622581 622582 625802 625803 628262 628290 628362',
  ],
  [
    'CITIC',
    '中信银行',
    '433670 433680 620082 621767 621768 621770 621771 621772 621773 622690 622691 622692 622696 622698 622998 622999 623280',
    '622680 622688 622689 622918 622919 628206 628208 628209 628370 628371 628372',
  ],
  [
    'CEB',
    '中国光大银行',
    '620535 621489 621492 622660 622662 622663 622664 622665 622666 622667 622668 622669 622670 622671 622672 622673 622674',
    '622650 622655 622657 622658 622659 622685 622687 625978 625979 628201 628202',
  ],
  [
    'CMBC',
    '中国民生银行',
    '415599 621691 622615 622616 622617 622618 622619 622620 622622',
    '622600 622601 622602 622603 625911 625912 625913 628258',
  ],
  [
    'SPDB',
    '浦发银行',
    '621351 621352 621390 621791 621792 621793 621795 621796 622516 622517 622518 622521 622522 622523',
    '622176 622177 622228 622276 622277 622500 625957 625958 625970 625971 628221 628222',
  ],
  ['CIB', '兴业银行', '438588 438589 622908 622909', '622901 622922 625082 625083 625084 625085 625086 625087 628212'],
  ['GDB', '广发银行', '620037 621462 622568', '622555 622556 622557 622558 622559 622560 625071 625072 628259 628260'],
  [
    'SPABANK',
    '平安银行',
    '602907 621626 622298 622535 622536 622538 622539 622983 622986 622989 623058',
    '622155 622156 622157 622525 622526 628296',
  ],
  [
    'HXBANK',
    '华夏银行',
    '621222 622630 622631 622632 622633 623020 623021 623022 623023',
    '622636 622637 622638 625967 625968 625969 628318',
  ],
]

/** The bank and kind of a card; the number never leaves the phone for that. Ends an action for unknown cards. */
export function getBankBin(cardNumber: string): BankBin {
  const bin = cardNumber.slice(0, 6)
  const found = BINS.find(([, , debit, credit]) => `${debit} ${credit}`.split(' ').includes(bin))
  must(found, '银行卡不存在')
  const [bankCode, bankName, debit] = found
  const kind = debit.includes(bin)
    ? ({ cardType: 'DC', cardTypeName: '储蓄卡' } as const)
    : ({ cardType: 'CC', cardTypeName: '信用卡' } as const)
  return { bankName, bankCode, ...kind }
}
