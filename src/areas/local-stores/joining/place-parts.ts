/** Splits an address after 省, 市 and 区. Missing parts are empty, and the rest is the street address. */
export function placeParts({ name, address }: { name: string; address: string }) {
  const toProvince = address.indexOf('省') + 1
  const toCity = address.indexOf('市', toProvince) + 1
  // Autonomous regions end in 区, too, but come before the city.
  const toDistrict = address.indexOf('区', toCity) + 1
  if (!toProvince && !toCity && !toDistrict) return { district: name, address }
  const street = address.slice(toDistrict)
  return {
    province: address.slice(0, toProvince),
    city: address.slice(toProvince, toCity),
    district: address.slice(toCity || toProvince, toDistrict),
    address: address.includes(name) ? street : street + name,
  }
}
