// 养老节点, 医疗保障, 筹款中心 (welfare).
import type { RecentOrder } from './announcement'
import { type Amount, change, endpoint } from './endpoint'

/** What a request for help says. */
export interface HelpRequestAsk {
  real_str: string
  disease: string
  mobile: string
  total_price: string
  help_title: string
  help_desc: string
  patient_imgs: string[]
  patient_name: string
  identity_card: string
  /** From 1, in the order of the wizard's list. */
  medical_prove_type: number
  medical_prove_imgs: string[]
  occupation: string
  annual_income: string
  prove_imgs: string[]
}

export interface HelpRequest {
  id: number
  order_no: string
  /** 0: under review; 1: accepted; -1: refused; else it has ended. */
  status: number
  audit_note?: string
  updated_at: string
  help_title: string
  help_desc: string
  total_price: Amount
  cur_price: Amount
  help_num: number
  patient_name: string
  sex?: Amount
  age?: Amount
  disease: string
  user?: { avatar_url?: string; nickname: string }
  /** Lists of addresses, as JSON. */
  medical_prove_imgs?: string
  patient_imgs?: string
}

export interface FundraisingSetting {
  /** In units of ten thousand yuan. */
  price: Amount
  family: Amount
  /** Examples of pictures, each a list of addresses as JSON. */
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
  checkCode: endpoint<{ mobile: string; sms_code: string }, null>(raising('user/check-code')),
  /** How others have told of such a disease. */
  documents: endpoint<{ disease: string }, { desc?: { desc: string }[] }>(raising('index/documents')),
  /** Asked with GET: the member's own requests. */
  ownRequests: endpoint<{ status: string }, { list: HelpRequest[] }>(raising('user/fundraising')),
  askForHelp: change<HelpRequestAsk>(raising('user/fundraising')),
  /** Fundraising for a good cause. */
  poster: endpoint<{ goods_id: number; fundraising_id: number }, { pic_url: string }>(
    'plugin/fundraising/api/index/poster',
  ),
  /** What was bought for it lately. */
  news: endpoint<void, RecentOrder[]>('plugin/fundraising/api/index/order-broadcast'),
}
