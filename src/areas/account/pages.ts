import { identityApi } from '@/server/identity'
import { viewedGoodsApi } from '@/server/viewed-goods'
import { mallSetting } from '@/session/mall-config'
import { askMall } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

const agreement = (title: string, field: 'content' | 'privacy_policy') =>
  page({ title }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: (await askMall(identityApi.privacyPolicy))[field] }],
  })

export default {
  'pages/public/login': page({ title: '登录', background: '#ffffff' }, () => import('./login/LoginPage.vue')),
  'pages/public/bind': page({ title: '绑定手机', background: '#ffffff' }, () => import('./login/BindPage.vue')),
  'pages/public/authorization': page(
    { title: '授权手机', background: '#ffffff', linkTexts: ['form'] },
    () => import('./login/AuthorizationPage.vue'),
  ),
  'pages/public/registered': page({ title: '注册', background: '#ffffff' }, () => import('./login/RegisterPage.vue')),
  'pages/public/forget': page({ title: '忘记密码', background: '#ffffff' }, () => import('./login/ForgetPage.vue')),
  'pages/user/payment/password': page(
    { title: '支付密码', background: '#ffffff' },
    () => import('./login/PaymentPasswordPage.vue'),
  ),
  'pages/user/address/list': page(
    { title: '地址', linkTexts: ['name'] },
    () => import('./addresses/AddressesPage.vue'),
  ),
  'pages/user/address/edit': page(
    { title: '编辑地址', linkTexts: ['form'] },
    () => import('./addresses/AddressPage.vue'),
  ),
  'pages/user/privacyPolicy/privacyPolicy': agreement('用户协议', 'content'),
  'pages/user/policy_privacy/policy_privacy': agreement('隐私政策', 'privacy_policy'),
  'pages/user/balance/details': page({ pullToRefresh: true }, () => import('./wallet/BalancePage.vue')),
  'pages/user/balance/list': page({}, () => import('./wallet/BalanceLogPage.vue')),
  'pages/user/balance/typeList': page({}, () => import('./wallet/RecordsPage.vue')),
  'pages/user/balance/withdraw': page(
    { title: '提现详情', clientTexts: ['amount'] },
    () => import('./wallet/WithdrawalPage.vue'),
  ),
  'pages/user/balance/transferMoney': page(
    { accent: '#DB0505', linkTexts: ['modal_type', 'scene', 'currencyCode'] },
    () => import('./wallet/TransferPage.vue'),
  ),
  'pages/user/balance/details_old': page(
    { pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./wallet/OlderBalancePage.vue'),
  ),
  'pages/user/score/details_old': page(
    { pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./wallet/OlderPointsPage.vue'),
  ),
  'pages/user/score/details': page(
    { pullToRefresh: true, linkTexts: ['home_type', 'code'] },
    () => import('./wallet/PointsPage.vue'),
  ),
  'pages/user/score/detail': page({ pullToRefresh: true }, () => import('./wallet/PointsByStatusPage.vue')),
  'pages/user/integrate/index': page({ branded: true }, () => import('./wallet/SamplePointsPage.vue')),
  'pages/user/index': page(
    { title: '我的', titleBar: 'own', pullToRefresh: true },
    () => import('./centre/UserCentrePage.vue'),
  ),
  'pages/user/setting': page({ title: '设置' }, () => import('./centre/SettingsPage.vue')),
  'pages/user/info': page({ title: '个人资料' }, () => import('./centre/ProfilePage.vue')),
  'pages/about/about': page({ title: '关于我们' }, () => import('./centre/AboutPage.vue')),
  // Without the title, a screen reader would have no name for the foreign page.
  'pages/customerService/customerService': page(
    { title: '客服', titleBar: '#BC0100', noScroll: true },
    () => import('@/families/WebView.vue'),
    {
      address: () => mallSetting.value?.web_service_url,
      none: '客服暂时不在线',
    },
  ),
  'pages/user/vipCenter': page({ title: '会员中心' }, () => import('./centre/MemberCentrePage.vue')),
  'pages/user/collect/list': page({ title: '我的收藏' }, () => import('./saved/FavouritesPage.vue')),
  'pages/user/footmark/list': page({ title: '我的足迹' }, () => import('./saved/SavedGoods.vue'), {
    ask: async page => {
      const reply = await askMall(viewedGoodsApi.list, { page, type: 'goods' })
      return asRows(reply, goods => ({ ...goods, id: goods.footmark_id }))
    },
    forget: id => askMall(viewedGoodsApi.remove, { id }, { loading: true }),
    question: '确认删除该商品？',
    picture: 'footmark.png',
    none: '当前还没有浏览足迹哦，快去浏览商品吧~',
  }),
  'pages/user/coupon/coupon': page(
    { title: '我的优惠券', titleBar: '#F7F7F7' },
    () => import('./saved/CouponsPage.vue'),
  ),
  'pages/user/recharge/recharge': page(
    { title: '充值', login: 'replacesPage' },
    () => import('./recharge/RechargePage.vue'),
  ),
  'pages/user/recharge/info': page(
    { title: '充值奖励', login: 'replacesPage' },
    () => import('./recharge/RechargeGiftsPage.vue'),
  ),
  'pages/user/recharge/type': page(
    { title: '充值', proof: 'pages/user/balance/list' },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: () => ({ icon: 'done', title: '充值成功' }),
    },
  ),
  'mch/red_packet/index': page(
    {
      titleBar: '#F7F7F7',
      background: '#BC0100',
      pullToRefresh: true,
      loadMoreAt: 'end',
      linkTexts: ['share_key'],
      clientTexts: ['responseStatus', 'responseMsg', 'walletLogString'],
    },
    () => import('./red-packets/GrabPage.vue'),
  ),
  'mch/red_packet/totalPacket': page(
    { titleBar: '#F7F7F7', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./red-packets/OlderRedPacketsPage.vue'),
  ),
  'pages/user/redPacket/index': page({}, () => import('./red-packets/RedPacketsPage.vue')),
  'mch/red_packet/giftFriend': page(
    { title: '转给好友', titleBar: '#F7F7F7', pullToRefresh: true },
    () => import('./red-packets/PacketTransferPage.vue'),
    { toFriend: true },
  ),
  'mch/red_packet/toBalance': page(
    { titleBar: '#F7F7F7', pullToRefresh: true },
    () => import('./red-packets/PacketTransferPage.vue'),
  ),
  'mch/red_packet/giftStatus': page(
    { titleBar: '#F7F7F7', pullToRefresh: true, proof: 'mch/red_packet/totalPacket' },
    () => import('./red-packets/PacketMovedPage.vue'),
  ),
  'mch/red_packet/agreement': page(
    { titleBar: '#F7F7F7', pullToRefresh: true },
    () => import('./red-packets/PacketRulesPage.vue'),
  ),
} satisfies PageTable
