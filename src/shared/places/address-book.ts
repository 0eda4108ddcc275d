import type { Address } from '@/server/address'
import { userApi } from '@/server/user'
import { askMall } from '@/session/request'
import { isRefusal } from '@/shared/requests/refusals'
import { must } from '@/shared/requests/use-action'
import { addressText } from './address-text'
import type { ChosenTown } from './TownField.vue'

export interface AddressDraft {
  id: number
  name: string
  mobile: string
  /** Province, city, district. Shorter if a region has no parts. */
  region: { id: number; name: string }[]
  detail: string
  town?: ChosenTown
  isDefault?: boolean
}

export const ownAddresses = async () =>
  ((await askMall(userApi.addresses))?.list ?? []).map(address => ({ ...address, text: addressText(address) }))

/** The member's default address, otherwise the first one; null if they have none. */
export async function usualAddress() {
  const addresses = await ownAddresses()
  return addresses.find(({ is_default }) => is_default === 1) ?? addresses[0] ?? null
}

/** Loads, saves and deletes an address of the member's address book, for a form. */
export const addressBook = {
  async load(id: number): Promise<AddressDraft> {
    const found = await askMall(userApi.address, { id })
    must(found && 'id' in found, '地址不存在')
    const { name, mobile, detail, province_id, province, city_id, city, district_id, district } = found
    const town = { id: found.town_id, name: found.town, district_id }
    const region = [
      { id: province_id, name: province },
      { id: city_id, name: city },
      { id: district_id, name: district },
    ]
    return { id, name, mobile, detail, region: region.filter(part => part.id), town, isDefault: found.is_default === 1 }
  },

  /** The saved address with the same content, for a form whose answer was lost. */
  async find({ name, mobile, region, detail }: AddressDraft) {
    const { list } = await askMall(userApi.addresses)
    return list?.find(
      address =>
        address.name === name &&
        address.mobile === mobile &&
        address.detail === detail &&
        (address.district_id || 0) === (region[2]?.id ?? 0),
    )
  },

  async save(draft: AddressDraft): Promise<Address> {
    const { id, name, mobile, region, detail, town, isDefault } = draft
    const [province, city, district] = [0, 1, 2].map(
      index => region[index] ?? { id: 0, name: '' },
    ) as AddressDraft['region']
    // A town of another district doesn't count.
    const chosen = town?.district_id === district!.id ? town : undefined
    const address: Address = {
      id,
      name,
      mobile,
      province_id: province!.id,
      province: province!.name,
      city_id: city!.id,
      city: city!.name,
      district_id: district!.id,
      district: district!.name,
      town_id: chosen?.id ?? 0,
      town: chosen?.name ?? '',
      detail,
      is_default: isDefault ? 1 : 0,
    }
    const send = async (record: Address) => ({ ...record, ...(await askMall(userApi.saveAddress, record)) })
    try {
      return await send(address)
    } catch (error) {
      if (!id || !isRefusal(error)) throw error
      const others = await ownAddresses().catch(() => undefined)
      if (!others || others.some(other => other.id === id)) throw error
      // The address was deleted on another phone. The form now creates a new one.
      draft.id = 0
      return send({ ...address, id: 0 })
    }
  },

  remove: async (id: number) => await askMall(userApi.removeAddress, { id }, { showsMessage: true }),
}
