import { deskApi, type FullReturnAddress } from '@/server/merchant'
import { askMall } from '@/session/request'
import type { AddressDraft } from '@/shared/places/address-book'
import { unlessRefused } from '@/shared/requests/refusals'

/** Province, city and district; the mall sends them as a record or as one text. */
export const regionNames = (address: string | FullReturnAddress['address'] | undefined) =>
  typeof address === 'string'
    ? address.split(/[\s,]+/)
    : [address?.province, address?.city, address?.district].flatMap(name => name || [])

/** Loads, saves and deletes a return address for the address form. */
export const returnAddress = {
  async load(id: number): Promise<AddressDraft> {
    const { name, mobile, address, address_detail } = await askMall(deskApi.returnAddress, { id })
    // The mall stores names without region ids.
    const region = regionNames(address).map(name => ({ id: 0, name }))
    return { id, name, mobile, region, detail: address_detail }
  },
  /** Looks for an address that was sent without an answer. */
  find: async ({ name, mobile, region, detail }: AddressDraft) =>
    ((await askMall(deskApi.returnAddresses)) ?? []).find(
      record =>
        record.name === name &&
        record.mobile === mobile &&
        record.address_detail === detail &&
        regionNames(record.address).join('') === region.map(place => place.name).join(''),
    ),
  async save({ id, name, mobile, region, detail }: AddressDraft) {
    const store_id = id
      ? (await askMall(deskApi.returnAddress, { id })).store_id
      : ((await unlessRefused(askMall(deskApi.shop)))?.store?.id ?? '')
    const address = region.map(place => place.name).join(',')
    await askMall(deskApi.saveReturnAddress, { store_id, id, name, mobile, address, address_detail: detail })
  },
  remove: async (id: number) => askMall(deskApi.removeReturnAddress, { id }, { showsMessage: true }),
  words: {
    detail: '详细地址',
    detailHint: '请输入详细的地址',
    remove: '删除退货地址',
    save: '保存退货地址',
    saved: '保存成功',
  },
}
