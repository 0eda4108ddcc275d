// 筹款中心: fundraising for patients.
import type { RecentOrder } from './announcement'
import { type Amount, change, endpoint, posted } from './endpoint'

export interface HelpRequestAsk {
  /** Whom the member asks for: "本人". */
  real_str: string
  disease: string
  mobile: string
  total_price: string
  help_title: string
  help_desc: string
  patient_imgs: string[]
  patient_name: string
  identity_card: string
  /** Kind of certificate, from 1 in the order of the form's list. */
  medical_prove_type: number
  medical_prove_imgs: string[]
  occupation: string
  annual_income: string
  prove_imgs: string[]
}

/** Other values: the fundraising has ended. */
export const HelpStatus = { refused: -1, inReview: 0, approved: 1 } as const

export interface HelpRequest {
  id: number
  order_no: string
  /** A `HelpStatus`. */
  status: number
  audit_note?: string
  updated_at: string
  help_title: string
  help_desc: string
  /** The sum to raise, and what has been raised. */
  total_price: Amount
  cur_price: Amount
  help_num: number
  patient_name: string
  /** 1: male. */
  sex?: number | string
  age?: number | string
  disease: string
  user?: { avatar_url?: string; nickname: string }
  /** Lists of addresses, as JSON. */
  medical_prove_imgs?: string
  patient_imgs?: string
  prove_imgs?: string
}

/** With everything that the member has sent. */
export type OwnHelpRequest = HelpRequest & Partial<Omit<HelpRequestAsk, keyof HelpRequest>>

export interface FundraisingSetting {
  /** Money raised so far, in 10,000 yuan. */
  price: Amount
  /** Number of families helped. */
  family: Amount
  /** Sample pictures, each a list of addresses as JSON: of daily life, the sickbed, and each kind of certificate. */
  life_photo?: string
  bed_according?: string
  medical_prove_type_1?: string
  medical_prove_type_2?: string
  medical_prove_type_3?: string
  medical_prove_type_4?: string
  medical_prove_type_5?: string
}

export interface CharityGoods {
  goods: { id: number; price: string; goodsWarehouse: { cover_pic: string; name: string } }
}

const raising = (entry: string) => `plugin/fundraising/api/${entry}`

export const fundraisingApi = {
  /** `status` 1: the member may ask for help. */
  rights: endpoint<void, { status: number }>(raising('user/check')),
  settings: endpoint<void, FundraisingSetting>(raising('index/setting')),
  requests: endpoint<{ sort: 'desc' | 'asc' } | { id: string }, { list: HelpRequest[] }>(raising('index/fundraising')),
  goods: endpoint<void, { list: CharityGoods[] }>(raising('index/goods')),
  checkCode: posted<{ mobile: string; sms_code: string }, null>(raising('user/check-code')),
  /** Sample texts for a disease. */
  documents: endpoint<{ disease: string }, { desc?: { desc: string }[] }>(raising('index/documents')),
  /** `status` is a `HelpStatus`, or empty for all. */
  ownRequests: endpoint<{ status: string }, { list: OwnHelpRequest[] }>(raising('user/fundraising')),
  askForHelp: change<HelpRequestAsk>(raising('user/fundraising')),
  poster: endpoint<{ goods_id: number; fundraising_id: number }, { pic_url: string }>(
    'plugin/fundraising/api/index/poster',
  ),
  /** The latest purchases that helped. */
  news: endpoint<void, RecentOrder[]>('plugin/fundraising/api/index/order-broadcast'),
}
