const PROVINCES = (
  '北京市 天津市 上海市 重庆市 河北省 山西省 辽宁省 吉林省 黑龙江省 江苏省 浙江省 安徽省 福建省 江西省 山东省 河南省 湖北省 湖南省 ' +
  '广东省 海南省 四川省 贵州省 云南省 陕西省 甘肃省 青海省 台湾省 内蒙古自治区 广西壮族自治区 西藏自治区 宁夏回族自治区 ' +
  '新疆维吾尔自治区 香港特别行政区 澳门特别行政区'
).split(' ')
const MUNICIPALITIES = PROVINCES.slice(0, 4)

const short = (province: string) => province.replace(/省|市|(壮族|回族|维吾尔)?自治区|特别行政区/, '')

const CITY = /^.{1,12}?(自治州|地区|盟|市)/
/**
 * A district. Housing estates (小区, 社区) and the name 红旗 have the same endings, and after a street there is no district.
 * Written without lookbehind, which older iPhones lack.
 */
const DISTRICT =
  /^(?:[小社]区|红旗|(?![小社]区|红旗).)(?:[小社]区|红旗|(?!街道|大道|[路街号]|[小社]区|红旗).){0,12}?[区县旗市]/

/** Splits an address into province, city, district and the rest. 广东 becomes 广东省, as in lists of regions. */
export function getAddrInfo({ address, name = '' }: { address: string; name?: string }) {
  let rest = address.replace(/\s/g, '')
  const take = (part: string | RegExp) => {
    const taken = typeof part === 'string' ? (rest.startsWith(part) ? part : '') : (part.exec(rest)?.[0] ?? '')
    rest = rest.slice(taken.length)
    return taken
  }
  const REGION_PROVINCE = PROVINCES.find(province => rest.startsWith(short(province))) ?? ''
  if (!take(REGION_PROVINCE)) take(short(REGION_PROVINCE))
  const isCity = MUNICIPALITIES.includes(REGION_PROVINCE)
  if (isCity) take(REGION_PROVINCE)
  const REGION_CITY = isCity ? REGION_PROVINCE : take(CITY)
  const REGION_COUNTRY = take(DISTRICT)
  return { REGION_PROVINCE, REGION_CITY, REGION_COUNTRY, ADDRESS: rest.includes(name) ? rest : rest + name }
}
