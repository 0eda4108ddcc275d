import '@/shell/keep-tab'
import { frameParts } from '@/shell/page'
import PullDown from '@/shell/PullDown.vue'
import { pageTable, type PageTable } from '@/shell/stack'
import TitleBar from '@/shell/TitleBar.vue'
import '@/shell/pieces.css'

// The first script does without these parts of a page's frame.
Object.assign(frameParts, { TitleBar, PullDown })

const areas = import.meta.glob<PageTable>('./areas/*/pages.ts', { import: 'default' })

/** The beginnings of each area's addresses; the longest match counts. An address without one is found, but slowly. */
const beginnings = {
  account: 'mch/red_packet pages/about pages/customerService pages/public pages/user',
  agents:
    'mch/dividend mch/pro_wisdom plugins/extensions/area plugins/extensions/area2 plugins/extensions/dealer plugins/extensions/partner plugins2/merchants-bonus plugins2/tovrel protect/consumer/area2',
  booking: 'mch/appointment mch/group-buy',
  'business-cards': 'plugins/business-card',
  chains: 'plugins3',
  'cloud-inventory': 'plugins/extensions/cloudInventory plugins/repertory-cloud',
  content: 'mch plugins/extensions/community plugins/short-video',
  distribution: 'plugins/achievement plugins/extensions',
  games: 'mch/scratch plugins plugins2 plugins4/rebate',
  home: 'pages/diy pages/index view',
  live: 'live plugins/liveBroadcast',
  'local-stores': 'mch/o2o plugins/extensions/o2o',
  'lucky-draw': 'loot plugins/luckyGroup plugins4',
  merchant: 'mch/e_coupon mch/merchant mch/o2o/review mch/o2o/write-off mch/verifier',
  school: 'plugins/businessSchool plugins/smart_album',
  shopping: 'pages plugins/joinpay_app plugins2/bankCard',
  vouchers: 'protect',
  welfare: 'pages/love plugins2/donate plugins2/loveDonation vorq',
}
const areaOfBeginning = new Map(
  Object.entries(beginnings).flatMap(([area, starts]) => starts.split(' ').map(start => [start, area])),
)

export function areaOf(path: string) {
  let start = path
  while (start && !areaOfBeginning.has(start)) start = start.slice(0, Math.max(0, start.lastIndexOf('/')))
  return areaOfBeginning.get(start)
}

/** Adds an area's rows to the table, if there is such an area. Rows that are loaded already stay. */
async function fetchRows(fetchArea?: () => Promise<PageTable>) {
  Object.assign(pageTable, { ...(await fetchArea?.()), ...pageTable })
}

export const fetchAllRows = () => Promise.all(Object.values(areas).map(fetchRows))

/** Adds the rows of an address's area to the table; of all areas, if its own doesn't have it. */
export async function fetchRow(path: string) {
  await fetchRows(areas[`./areas/${areaOf(path)}/pages.ts`])
  if (!(path in pageTable)) await fetchAllRows()
}
