import type { FormRow } from '@/families/ApplicationForm.vue'
import type { MerchantForm, MerchantKind, MerchantRecord } from '@/server/merchant'

/** A choice in a picker: one category, or province, city and district. */
type Chosen = { id: number; name: string }[]

/** The fields of the application, which the shop's settings have, too. */
export const emptyForm = () => ({
  realname: '',
  mobile: '',
  wechat: '',
  username: '',
  password: '',
  name: '',
  kind: [] as Chosen,
  region: [] as Chosen,
  address: '',
  service_mobile: '',
  license_img: '',
})

export type ShopForm = ReturnType<typeof emptyForm>

/** The contact, the login and the shop's name. */
export const firstRows: FormRow<keyof ShopForm>[] = [
  { key: 'realname', label: '联系人', hint: '请输入联系人名称', missing: '请输入联系人名称', section: '基本信息' },
  { key: 'mobile', label: '联系电话', hint: '请输入联系人电话', missing: '请输入联系人电话', kept: true },
  { key: 'wechat', label: '微信号', hint: '请输入微信号', missing: '请输入微信号', kept: true },
  {
    key: 'username',
    label: '用户名',
    hint: '请输入您的用户名',
    missing: '请输入用户名',
    section: '账号信息',
    kept: true,
  },
  { key: 'password', label: '密码', hint: '请输入您的密码', kind: 'password', missing: '请输入密码' },
  {
    key: 'name',
    label: '店铺名称',
    hint: '请输入店铺名称',
    missing: '请输入店铺名称',
    section: '店铺信息',
    kept: true,
  },
]

/** The shop's category, address and phone number. */
export const lastRows: FormRow<keyof ShopForm>[] = [
  { key: 'kind', kept: true },
  { key: 'region', missing: '请选择省市区', kept: true },
  { key: 'address', label: '详细地址', hint: '请输入详细地址', missing: '请输入详细地址', kept: true },
  { key: 'service_mobile', label: '客服电话', hint: '请输入服务电话号码', missing: '请输入服务电话号码', kept: true },
]

/** Fills the form from a record. A category that the mall no longer has keeps its id, without a name. */
export function readForm(record: MerchantRecord, kinds: MerchantKind[]): ShopForm {
  const { realname, mobile, wechat, mchUser, store, service_mobile, mch_common_cat_id: kindId } = record
  const names = store.address_str?.split(' ') ?? []
  return {
    realname,
    mobile,
    wechat,
    username: mchUser?.username ?? '',
    password: mchUser?.password ?? '',
    name: store.name,
    kind: kindId ? [{ id: kindId, name: kinds.find(({ id }) => id === kindId)?.name ?? '' }] : [],
    region: [store.province_id, store.city_id, store.district_id]
      .map((id, index) => ({ id, name: names[index] ?? '' }))
      .filter(({ id }) => id),
    address: store.address,
    service_mobile: service_mobile || mobile,
    license_img: store.license_img,
  }
}

export function formToSend({ kind, region, ...fields }: ShopForm): MerchantForm {
  const [province, city, district] = region
  return {
    ...fields,
    mch_common_cat_id: kind[0]?.id ?? '',
    province_id: province?.id ?? '',
    city_id: city?.id ?? '',
    district_id: district?.id ?? '',
  }
}
