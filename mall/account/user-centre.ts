import { mallApi } from '../../src/server/mall.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { AccountLine, type UserMenuItem } from '../../src/server/user-centre.ts'
import { answer } from '../answer.ts'
import { usableCoupons } from '../coupons.ts'
import { holding } from '../ledger.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'
import { isOpenRefund, orders } from '../orders.ts'
import { picture } from '../pictures.ts'
import { refunds } from '../shopping/refunds.ts'

const entry = (name: string, icon: string, link_url: string, open_type = 'navigate'): UserMenuItem => ({
  name,
  icon_url: picture(`menu-${icon}.webp`),
  link_url,
  open_type,
})

const tools = [
  entry('收货地址', 'address', '/pages/user/address/list'),
  entry('我的收藏', 'favourite', '/pages/user/collect/list'),
  entry('我的足迹', 'footprint', '/pages/user/footmark/list'),
  entry('设置', 'setting', '/pages/user/setting'),
  entry('扫一扫', 'scan', 'scan', 'scan_code'),
  entry('客服热线', 'phone', 'tel=400-800-1234', 'call'),
  entry('关于我们', 'about', '/pages/about/about'),
  entry('银行卡', 'card', '/plugins2/bankCard/bankCardList'),
]

const services = [
  entry('领券中心', 'coupon', '/pages/coupon/list'),
  entry('附近门店', 'store', '/mch/o2o/index'),
  // Real stores show this address as a QR code.
  entry('到店买单', 'scan', '/mch/o2o/shop-pay/index?store_id=2'),
  entry('在线客服', 'service', '/pages/customerService/customerService'),
  entry('会员中心', 'crown', '/pages/user/vipCenter'),
  entry('推广中心', 'promote', '/plugins/extensions/index'),
  entry('分销海报', 'album', '/plugins/extensions/poster'),
  entry('积分宝', 'wallet', '/plugins/extensions/score/score'),
  entry('商家中心', 'merchant', '/mch/merchant/business/index'),
  entry('入驻商户', 'store', '/mch/merchant/mchList'),
  entry('核销员', 'scan', '/mch/verifier/login'),
  entry('经销代理', 'dealer', '/plugins/extensions/dealer/index'),
  entry('客户团队', 'promote', '/plugins/extensions/dealer/team'),
  entry('业绩查询', 'trophy', '/plugins2/tovrel/education/achievement'),
  entry('门店股东', 'store', '/plugins2/merchants-bonus/partner/index'),
  entry('店铺分红', 'wallet', '/mch/dividend/index'),
  entry('智赋分销', 'trophy', '/mch/pro_wisdom/index'),
  entry('云仓', 'cloud', '/plugins/extensions/cloudInventory/index'),
  entry('拼团订单', 'group', '/mch/group-buy/orderList'),
  entry('预约服务', 'booking', '/mch/appointment/index'),
  entry('电子券', 'voucher', '/mch/e_coupon/list'),
  entry('领电子券', 'voucher', '/mch/e_coupon/center'),
  entry('砍价', 'bargain', '/plugins2/bargain/index'),
  entry('推三返一', 'promote', '/plugins4/rebate/index'),
  entry('商学院', 'school', '/plugins/businessSchool/index'),
  entry('公开课', 'school', '/plugins/businessSchool/courseList?group_id=4&group_name=公开课'),
  entry('我的课程', 'school', '/plugins/businessSchool/my_course/my_course'),
  entry('我的名片', 'idcard', '/plugins/business-card/index'),
  entry('直播中心', 'live', '/live/pages/enter/conditions'),
  entry('小程序直播', 'live', '/plugins/liveBroadcast/index'),
  entry('短视频', 'video', '/plugins/short-video/index'),
  entry('种草', 'favourite', '/mch/grass/index'),
  entry('发圈素材', 'album', '/mch/dailyMaterial/index'),
  entry('智能画册', 'album', '/plugins/smart_album/index'),
  entry('消费保', 'shield', '/protect/consumer/index'),
  entry('店铺消费保', 'shield', '/protect/merchant_consumer/index'),
  entry('储值宝', 'wallet', '/protect/balance_royal/index'),
  entry('幸运转盘', 'wheel', '/plugins2/gongge/index'),
  entry('刮刮卡', 'packet', '/mch/scratch/index'),
  entry('幸运拼团', 'gift', '/plugins/luckyGroup/index/index'),
  entry('免费夺宝', 'raffle', '/loot/index/index'),
  entry('社群接龙', 'chain', '/plugins3/Solitaire/index'),
  entry('我的证书', 'certificate', '/plugins3/certificate/preview'),
  entry('好友挑战', 'trophy', '/plugins/pk/index'),
  entry('爱心公益', 'love', '/plugins2/loveDonation/fundraisingCenter/index'),
  entry('扫码转赠', 'scan', '/plugins2/donate/donate'),
  entry('养老节点', 'card', '/plugins2/loveDonation/pension/index'),
  entry('医疗保障', 'shield', '/plugins2/loveDonation/medicalSecurity/index'),
  entry('健康设备', 'favourite', '/vorq/index2/index2'),
]

/** The member's orders, amounts and coupons. All are 0 for visitors. */
function countsOf(member?: Member) {
  const ownOrders = member ? orders(member) : []
  return {
    inState: (state: OrderStatus) => ownOrders.filter(({ status }) => status === state).length,
    refunds: member ? refunds(member).filter(({ line }) => isOpenRefund(line)).length : 0,
    held: (account: string) => (member ? holding(member, account) : 0),
    coupons: member ? usableCoupons(member).length : 0,
  }
}

answer(mallApi.userCentre, (_, visit) => {
  const counts = countsOf(visit.guest ? undefined : visit.member)
  const state = (name: string, icon: string, num: number, link_url: string) => ({
    name,
    icon_url: picture(`order-${icon}.webp`),
    num,
    link_url,
  })
  return {
    config: {
      user_center: {
        top_pic_url: picture('user-top.webp'),
        member_pic_url: picture('mine_def_touxiang_3x.webp'),
        account_show_type: AccountLine.id,
        is_assets_bar_status: 1,
        assets_bar: [
          { name: '余额', value: yuan(counts.held('balance')), link_url: '/pages/user/balance/details' },
          { name: '积分', value: counts.held('score'), link_url: '/pages/user/score/details?home_type=score&code=' },
          { name: '优惠券', value: counts.coupons, link_url: '/pages/user/coupon/coupon' },
          { name: '红包', value: yuan(counts.held('red_packet')), link_url: '/pages/user/redPacket/index' },
          {
            name: '购物金',
            value: yuan(counts.held('shopping_gold')),
            link_url: '/pages/user/score/details?home_type=currency&code=',
            is_customize_currency: 1,
            code: 'shopping_gold',
          },
        ],
        is_order_bar_status: 1,
        order_bar: [
          state('待付款', 'pay', counts.inState(OrderStatus.unpaid), '/pages/order/list?status=0'),
          state('待发货', 'send', counts.inState(OrderStatus.unsent), '/pages/order/list?status=1'),
          state('待收货', 'receive', counts.inState(OrderStatus.sent), '/pages/order/list?status=2'),
          state('待评价', 'review', counts.inState(OrderStatus.received), '/pages/order/list?status=3'),
          state('退款/售后', 'refund', counts.refunds, '/pages/order/refund/list'),
        ],
        user_tool_menus: tools,
        user_tool_menu_title: '我的工具',
        menus: services,
        menu_title: '更多服务',
      },
    },
  }
})
