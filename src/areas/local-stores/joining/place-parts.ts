/**
 * Splits an address after 省, 市 and 区. Missing parts are empty. The returned `address` is what follows 区, or the whole text
 * if there is no 区; the place's name is added unless the text contains it. If all three are missing, the name stands for
 * the district.
 */
export function placeParts({ name, address }: { name: string; address: string }) {
  const provinceEnd = address.indexOf('省') + 1
  const cityEnd = address.indexOf('市', provinceEnd) + 1
  // Autonomous regions end in 区, too, but come before the city.
  const districtEnd = address.indexOf('区', cityEnd) + 1
  if (!provinceEnd && !cityEnd && !districtEnd) return { district: name, address }
  const street = address.slice(districtEnd)
  return {
    province: address.slice(0, provinceEnd),
    city: address.slice(provinceEnd, cityEnd),
    district: address.slice(cityEnd || provinceEnd, districtEnd),
    address: address.includes(name) ? street : street + name,
  }
}
