/**
 * Province, city and district of a chosen place as the application writes them: each ends at its own mark, and is
 * empty where that is missing. What follows is the address.
 */
export function placeParts({ name, address }: { name: string; address: string }) {
  const toProvince = address.indexOf('省') + 1
  const toCity = address.indexOf('市', toProvince) + 1
  // Regions with a government of their own end like districts, but stand before the city.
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
