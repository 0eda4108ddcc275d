import type { Address } from '../src/server/address.ts'
import { perMember } from './answer.ts'

/** The first member starts with an address, all others without. */
export const addresses = perMember<Address[]>(member =>
  member.id > 1
    ? []
    : [
        {
          id: 1,
          name: member.nickname,
          mobile: member.mobile,
          province_id: 330000,
          province: '浙江省',
          city_id: 330100,
          city: '杭州市',
          district_id: 330106,
          district: '西湖区',
          town_id: 0,
          town: '',
          detail: '文三路 100 号 2 幢 501 室',
          is_default: 1,
        },
      ],
)

/** Province, city and so on as one text. A name that two levels share stands there once. */
export const placeText = (names: string[]) => names.filter((name, at) => name && name !== names[at - 1]).join(' ')

export const wholeAddress = ({ province, city, district, town, detail }: Address) =>
  placeText([province, city, district, town, detail])

/** The address for an order: the chosen one, or the default. */
export const addressFor = (list: Address[], id: number | string) =>
  list.find(address => address.id === Number(id)) ?? list.find(address => address.is_default) ?? list[0]
