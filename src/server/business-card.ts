import { change, deal, type PageOf, posted } from './endpoint'

export interface Named {
  id: number
  name: string
}

/** Roles that see the figures of the other cards. */
export const leadingRoles: readonly number[] = [1, 2]

export interface CardTag extends Named {
  likes: number | string
  is_like: number
}

export interface BusinessCard {
  id: number
  user_id: number
  full_name: string
  position: Named
  department: Named
  head_img: string
  company_logo: string
  company_name: string
  company_address: string
  mobile: string
  landline: string
  email: string
  visitors: number | string
  likes: number | string
  is_like: number
  role_id: number
  /** The latest visits. `my_card_id` is the visitor's own card. */
  browsing_history: { total: number | string; list: { user: { avatar_url: string }; my_card_id: number }[] }
  videos: string
  introduction: string
  tag: CardTag[]
  goods_list: { id: number; cover_pic: string; name: string; price: string }[]
  images: string[]
  app_share_title: string
}

/** A card in the list of all cards. */
export interface CardEntry {
  id: number
  company_name: string
  full_name: string
  position_name: string
  mobile: string
  email: string
  head_img: string
  created_at: string
}

/** The company's data for a new card. Where an id is 0, the member chooses. */
export interface CompanyData {
  id?: number
  company_name: string
  company_address: string
  department_id: number
  position_id: number
  department_list: Named[]
  /** `bcpid`: the id of the department. */
  position_list: (Named & { bcpid: number | string })[]
  /** JSON text: [{ company_img }]. */
  company_img: string
}

export interface CardForm {
  head_img: string
  full_name: string
  position_id: number
  department_id: number
  mobile: string
  email: string
  /** Always empty: the form doesn't ask for it. */
  wechat_qrcode: ''
  company_address: string
  landline: string
  introduction: string
  images: string[]
  videos: string
  /** Tags with an id are removed, those without one are added. */
  tag: { id?: number; name: string }[]
  id: number | ''
}

/** What cards have brought. The mall calls such statistics a radar. */
export interface RadarFigures {
  new_client_total: number | string
  browse_total: number | string
  /** New leads. */
  new_clue_total: number | string
  team_order_count: number
  team_order_total: string
  order_user_total: number | string
  /** Clients who are interested, who compare, and who are about to buy. */
  intent_total: number | string
  compare_total: number | string
  clinch_total: number | string
}

export interface CardCentre extends RadarFigures {
  /** The member's own card. */
  user_data: {
    id: number
    user_id: number
    avatar_url: string
    nickname: string
    position_name: string
    app_share_pic: string
    app_share_title: string
  }
  /** The latest leads. */
  new_clue_list: {
    list: { user_id: number; user_data: { avatar_url: string; nickname: string; mobile: string }; time: string }[]
  }
}

/** A client or a lead. */
export interface RadarClient {
  user_id: number
  nickname: string
  avatar_url: string
  mobile: string
  /** 1: can be called. */
  status: number
  status_name: string
}

/** Stages of a client's follow-up. */
export const ClientStage = { none: 0, interested: 1, comparing: 2, closing: 3, closed: 4 } as const

export interface ClientsAsk {
  /** A `Referral`. */
  flag: number
  /** A `ClientStage`; 0: all. */
  user_type: number
  page: number
}

export interface ClientsReply extends PageOf<RadarClient> {
  /** How many direct clients there are, and how many indirect ones. */
  stat: { direct_push_total: number | string; space_push_total: number | string }
}

export interface MyClientsReply extends ClientsReply {
  /** All clients, those being followed up, and those who have bought; then followers, and the team with its orders. */
  header_stat: {
    client_total: number | string
    follow_total: number | string
    deal_total: number | string
    fans_total: number | string
    team_total: number | string
    team_order_count: number
    team_order_total: string
  }
}

export interface ClientInfo {
  full_name: string
  sex: string
  mobile: string
  email: string
  address: string
  birthday: string
  /** The form has no field for it and sends back what it read. */
  is_push: number
  remark: string
  /** Where the client came from. */
  from?: string
}

export interface ClientDetail {
  id: number
  user_id: number
  user: { avatar_url: string; nickname: string }
  basic_info: ClientInfo | null
  /** Tags that the mall assigns, and custom ones. */
  auto_tag: string[]
  diy_tag: { name: string }[]
}

/** Something a client did. Its last three texts are parts of one sentence. */
export interface ClientRecord {
  date: string
  time: string
  user_id: number
  user_data: { avatar_url: string; nickname: string }
  text: string
  action_name?: string
  type_name?: string
}

export interface PopularProduct {
  /** The product's id. */
  model_id: number
  image: string
  name: string
  /** The number of views. */
  total: number | string
  sales: number
}

export interface ChartData {
  /** The captions along the axis. */
  categories: string[]
  series: { name: string; data?: (number | string)[] }[]
}

export interface ClientAnalysis {
  interest_list: { name: string; data: number | string }[]
  /** The client's visits over time. */
  access_list: ChartData
  /** Where the client came from. */
  user_source: ChartData
  hot_list: PopularProduct[]
}

export interface RadarOverview extends RadarFigures {
  stat: { client_total: number | string; follow_total: number | string; deal_total: number | string }
  department_list: Named[]
}

export interface StaffRow {
  avatar_url: string
  nickname: string
  position_name: string
  radar_data: ChartData
}

export interface PopularityRow {
  image: string
  name: string
  position_name?: string
  /** The number of views. */
  total: number | string
  sales: number
}

/** Time spans of the radar's figures. */
export const RadarSpan = { yesterday: 0, days7: 1, days15: 2, days30: 3, all: 4 } as const

/** What a visitor does with a card. */
export const CardAction = { shared: 5, numberCopied: 8 } as const
export type CardAction = (typeof CardAction)[keyof typeof CardAction]

interface RadarAsk {
  /** A `RadarSpan`. */
  time_type: number
  department_id: number
}

const root = 'plugin/business_card/api/'
const at = <Ask, Reply>(path: string) => posted<Ask, Reply>(root + path)
const changeAt = <Ask>(path: string) => change<Ask>(root + path)

/** What the sales ranking compares. */
export const SalesMeasure = { clients: 1, leads: 2, orders: 3, sales: 4 } as const

/** What the popularity ranking counts views of. */
export const ViewedKind = { goods: 1, cards: 2, news: 3, lives: 4 } as const

export const businessCardApi = {
  list: at<{ keywords?: string; page: number }, PageOf<CardEntry>>('business-card/list'),
  detail: at<{ id: string }, BusinessCard>('business-card/my'),
  like: changeAt<{ id: number }>('business-card/like'),
  likeTag: changeAt<{ id: number }>('business-card/like-tag'),
  /** Reports what a visitor did with the card `model_id` of the member `track_user_id`. */
  addAction: at<{ track_user_id: number; model_id: number; track_type: CardAction }, null>('track-log/add-track'),
  /** For a new card, with the code word that allows it, or for the card with this id. */
  toEdit: at<{ card_token: string } | { id: string }, CompanyData | BusinessCard>('business-card/to-edit'),
  create: changeAt<CardForm>('business-card/create'),
  save: deal<CardForm, null>('plugin/business_card/api/business-card/do-edit'),
  poster: at<void, { pic_url: string }>('business-card/poster'),
  centre: at<{ time_type: number }, CardCentre>('business-card/index'),
  leads: at<ClientsAsk, ClientsReply>('business-card/my-clue'),
  clients: at<ClientsAsk & { user_id?: string; keywords?: string }, MyClientsReply>('business-card-customer/my-client'),
  classifyClient: changeAt<{ user_type: number; user_id: number }>('business-card-customer/business'),
  client: at<{ user_id: string }, ClientDetail>('business-card-customer/detail'),
  clientAnalysis: at<{ time_type: number; user_id: number }, ClientAnalysis>('business-card-customer/ai-analysis'),
  addFollowUp: changeAt<{ user_id: number; remark: string }>('business-card-customer/follow'),
  followUps: at<{ user_id: number; page: number }, PageOf<ClientRecord>>('business-card-customer/follow-list'),
  browsingHistory: at<{ user_id: number; date?: string; page: number }, PageOf<ClientRecord>>(
    'business-card-customer/browsing-history',
  ),
  team: at<ClientsAsk & { user_id: string }, ClientsReply>('business-card-customer/team-list'),
  saveClient: changeAt<{ id: string; basic_info: ClientInfo }>('business-card-customer/setting'),
  actions: at<{ page: number }, PageOf<ClientRecord>>('track-log/behavior'),
  actionsByKind: at<
    { time_type: number; page: 1 },
    { list: { name: string; total: number | string }[]; hot_list: PopularProduct[] }
  >('track-log/track'),
  overview: at<RadarAsk, RadarOverview>('radar/general'),
  orderChart: at<RadarAsk, { list: ChartData }>('radar/mall-order-stat'),
  newClientChart: at<RadarAsk, { list: ChartData }>('radar/add-customer-stat'),
  followUpChart: at<RadarAsk, { list: ChartData }>('radar/follow-customer-stat'),
  activityChart: at<RadarAsk, { list: ChartData }>('radar/user-activity-stat'),
  /** Shares from 0 to 1. */
  interests: at<RadarAsk, { list: { name: string; data: number | string }[] }>('radar/interest-stat'),
  /** `page_type` is a `SalesMeasure`. */
  salesRanking: at<
    { department_id: number; page_type: number; page: number },
    PageOf<{ avatar_url: string; nickname: string; total: number | string }>
  >('radar/sales-ranking'),
  staffAnalysis: at<{ department_id: number; page: number }, PageOf<StaffRow>>('radar/ai-analysis'),
  /** `page_type` is a `ViewedKind`. */
  popularityRanking: at<RadarAsk & { page_type: number; page: number }, PageOf<PopularityRow>>('radar/hot-ranking'),
}
