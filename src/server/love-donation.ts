// 养老节点, 医疗保障, 筹款中心 (welfare).
import { type Amount, change, endpoint, type PageOf } from './endpoint'

/** What purchases have brought for the time after work, and for medical care. */
export interface NodeEntry {
  desc: string
  created_at: string
  /** With `status` 0 the entry becomes valid on that day, else it ends. */
  expire_date?: string
  status: number
  node?: Amount
  money?: Amount
  score?: Amount
}

export interface PensionApplication {
  name: string
  /** "1960-5-3". */
  birthday: string
  phone: string
  address: string
  id_card: string
  id_card_front: string
  id_card_back: string
  id_card_hold: string
}

export interface SentPensionApplication extends PensionApplication {
  /** 0: under review; 1: accepted; 2: refused. */
  status: number
  reason?: string
  created_at: string
}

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

const node = (entry: string) => `plugin/old_age_node/api/node/${entry}`
const raising = (entry: string) => `plugin/fundraising/api/${entry}`
type NodeList = { page: number; limit: number }

/** Pensions, medical care and requests for help: the mall's sub-group "plugin.loveDonation". */
export const loveDonation = {
  info: endpoint<void, { info?: { valid_node: Amount; wait_node: Amount; bonus_price: Amount; is_apply?: number } }>(
    node('info'),
  ),
  logList: endpoint<NodeList, PageOf<NodeEntry>>(node('log-list')),
  priceList: endpoint<NodeList, PageOf<NodeEntry>>(node('price-list')),
  addApply: change<PensionApplication>(node('apply')),
  /** Empty for whoever has sent none. */
  myApply: endpoint<void, SentPensionApplication | [] | undefined>(node('my-apply')),
  medicalSecurity: endpoint<NodeList, PageOf<NodeEntry> & { info: { total_amount: Amount; valid_amount: Amount } }>(
    'api/user/medical-amount-log',
  ),
  /** `status` 1: the member may ask for help. */
  check: endpoint<void, { status: number }>(raising('user/check')),
  setting: endpoint<void, FundraisingSetting>(raising('index/setting')),
  fundraising: endpoint<{ sort: 'desc' | 'asc' } | { id: string }, { list: HelpRequest[] }>(
    raising('index/fundraising'),
  ),
  goods: endpoint<void, { list: CharityGoods[] }>(raising('index/goods')),
  checkCode: endpoint<{ mobile: string; sms_code: string }, null>(raising('user/check-code')),
  /** How others have told of such a disease. */
  documents: endpoint<{ disease: string }, { desc?: { desc: string }[] }>(raising('index/documents')),
  /** Asked with GET: the member's own requests. */
  myFundraising: endpoint<{ status: string }, { list: HelpRequest[] }>(raising('user/fundraising')),
  setFundraising: change<HelpRequestAsk>(raising('user/fundraising')),
}

/** A member's payment code, as a picture. */
export const paymentCode = endpoint<void, { qr_code: string }>('api/user/payment-code')
