import { mallSetting } from '@/session/mall-config'

/** The agreement for anchors. The mall server has no address for it. */
export const agreement = () => {
  const mall = mallSetting.value?.name || '商城'
  return [
    `欢迎成为${mall}主播。提交申请前，请阅读以下约定：`,
    '1. 请如实填写身份资料。资料只用于实名认证，一个身份只能认证一个主播账号。',
    '2. 直播内容须遵守法律法规，尊重他人的肖像、隐私和知识产权。',
    '3. 介绍商品时请说明真实情况，不夸大功效，不隐瞒价格和售后条件。',
    '4. 观众在直播中购买的商品，买家确认收货后结算佣金；发生退款的，相应佣金将被扣回。',
    `5. 违反约定的，${mall}可以结束直播或停用主播账号。`,
  ].join('\n')
}
