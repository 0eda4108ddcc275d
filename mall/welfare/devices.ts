import { deviceApi, NoPassword } from '../../src/server/device.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { DAY, MINUTE, now, timeText } from '../clock.ts'
import { usableCoupons } from '../coupons.ts'
import { holding } from '../ledger.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'

const DEVICES = [
  { name: '听泉健康仪', device_sn: '1001', store: { id: 1, name: '听泉健康馆' } },
  { name: '青禾理疗舱', device_sn: '1002', store: { id: 2, name: '青禾理疗馆' } },
]
/** Treatments for each device that a member registers. */
const TREATMENTS = 12
/** A password is valid for this time, and is sent again until then. */
const VALID = 30 * MINUTE

interface Service {
  own: typeof DEVICES
  used: { password: string; at: number; store_id: number }[]
}

const service = perMember<Service>(({ id }) => ({
  own: id === 1 ? DEVICES.slice(0, 1) : [],
  used: id === 1 ? [{ password: '483920', at: now() - 2 * DAY, store_id: 1 }] : [],
}))

const profileOf = (member: Member) => ({
  avatar: member.avatar,
  nickname: member.nickname,
  user_id: member.id,
  mobile: member.mobile,
  identity: { member_level: member.level },
  balance: yuan(holding(member, 'balance')),
  score: holding(member, 'score'),
  coupon: usableCoupons(member).length,
})

answer(deviceApi.code, ({ device_sn, password }, { member }) => {
  const device = DEVICES.find(device => device.device_sn === String(device_sn)) ?? refuse('设备不存在')
  const { own, used } = service(member)
  const isRegistered = own.includes(device)
  const total_num = TREATMENTS * own.length
  let code = used.find(
    use => use.password === String(password) || (use.store_id === device.store.id && use.at > now() - VALID),
  )?.password
  if (isRegistered && !code) {
    if (used.length >= total_num) code = NoPassword.noTreatments
    else {
      // Six digits that differ from one use to the next.
      code = String(100_000 + ((member.id * 7919 + used.length * 104_729) % 900_000))
      used.unshift({
        password: code,
        at: now(),
        store_id: device.store.id,
      })
    }
  }
  return {
    store_info: device.store,
    device_info: { device_sn: device.device_sn, detail: '<p>输入密码后按「开始」，每次 30 分钟。</p>' },
    basic_info: profileOf(member),
    stat: { total_num, used_num: used.length },
    is_vip: isRegistered ? 1 : 0,
    password: code ?? '',
  }
})
answer(deviceApi.list, (_, { member }) => ({
  list: service(member).own.map(({ name, device_sn }) => ({ name, device_sn })),
}))
answer(deviceApi.register, ({ store_id, device_sn }, { member }) => {
  const device = DEVICES.find(device => device.device_sn === String(device_sn) && device.store.id === Number(store_id))
  if (!device) refuse('门店没有这台设备')
  const { own } = service(member)
  if (!own.includes(device)) own.push(device)
  return null
})
answer(deviceApi.uses, ({ store_id, page }, { member }) =>
  pageOf(
    service(member)
      .used.filter(use => !store_id || use.store_id === Number(store_id))
      .map(({ at, password }) => ({ password, created_at: timeText(at) })),
    page,
  ),
)
answer(deviceApi.member, (_, { member }) => {
  const [device] = service(member).own
  return { basic_info: profileOf(member), vip_info: device && { name: device.name, device_sn: device.device_sn } }
})
