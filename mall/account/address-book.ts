import { userApi } from '../../src/server/user.ts'
import { addresses, wholeAddress } from '../addresses.ts'
import { answer, refuse } from '../answer.ts'

answer(userApi.addresses, (_, { member }) => ({
  list: addresses(member).map(address => ({ ...address, user_address: wholeAddress(address) })),
}))

answer(userApi.address, ({ id }, { member }) => addresses(member).find(address => address.id === Number(id)) ?? null)

/** The id of a deleted address is never used again: an order form on another phone may still show that address. */
let lastId = 1

answer(userApi.saveAddress, (address, { member }) => {
  const book = addresses(member)
  if (!address.name.trim()) refuse('请输入收货人姓名')
  if (!/^1\d{10}$/.test(address.mobile)) refuse('请输入正确的手机号码')
  if (!address.city_id) refuse('请选择所在城市')
  if (!address.detail.trim()) refuse('请输入详细的收货地址')
  const former = book.find(({ id }) => id === Number(address.id))
  if (address.id && !former) refuse('地址不存在')
  const saved = { ...address, id: former?.id ?? ++lastId }
  // There is always one default address, at first the only one.
  if (saved.is_default) book.forEach(other => (other.is_default = 0))
  else if (!book.some(other => other.is_default && other !== former)) saved.is_default = 1
  if (former) Object.assign(former, saved)
  else book.push(saved)
  return { id: saved.id }
})

answer(userApi.removeAddress, ({ id }, visit) => {
  const book = addresses(visit.member)
  const index = book.findIndex(address => address.id === Number(id))
  if (index < 0) refuse('地址不存在')
  book.splice(index, 1)
  visit.msg = '删除成功'
  return null
})
