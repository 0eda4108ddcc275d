import { gridLotteryApi } from '@/server/grid-lottery'
import { scratchCardApi } from '@/server/scratch-card'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

const prizeOrder = () => import('./lotteries/PrizeOrderPage.vue')

/** Lotteries, flash sales and the daily sign-in. */
export const lotteryPages = {
  'plugins2/gongge/index': page({ title: '九宫格' }, () => import('./lotteries/GridLotteryPage.vue')),
  'plugins2/gongge/winRecord': page({ title: '中奖记录' }, () => import('./lotteries/GridLotteryRecordsPage.vue')),
  'plugins2/gongge/exchangeGood': page({ title: '兑换奖品' }, prizeOrder, {
    winIdField: 'pond_id',
    preview: fields => askMall(gridLotteryApi.preview, fields),
    submit: (fields, settle) => settle(gridLotteryApi.submit, fields),
  }),
  'mch/scratch/index': page({ title: '刮刮卡' }, () => import('./lotteries/ScratchPage.vue')),
  'mch/scratch/winRecord': page(
    { title: '中奖记录', pullToRefresh: true },
    () => import('./lotteries/ScratchRecordsPage.vue'),
  ),
  'mch/scratch/exchangeGood': page({ title: '兑换奖品' }, prizeOrder, {
    winIdField: 'scratch_id',
    preview: fields => askMall(scratchCardApi.preview, fields),
    submit: (fields, settle) => settle(scratchCardApi.submit, fields),
  }),
  'plugins/seckill/list': page({ title: '限时秒杀' }, () => import('./flash-sale/FlashSalePage.vue')),
  'plugins/seckill/goods': page(
    { title: '秒杀商品详情', titleBar: 'own' },
    () => import('./flash-sale/FlashGoodsPage.vue'),
  ),
  'plugins/sign_in/sign_in': page({ title: '每日签到' }, () => import('./sign-in/SignInPage.vue')),
} satisfies PageTable
