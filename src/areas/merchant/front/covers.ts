import { pluginsImageRoot } from '@/settings'

/** A picture that ships with the merchants' pages. */
export const ownPicture = (name: string) => `${pluginsImageRoot}merchant/assets/img/${name}`

/** A shop's sign; some have only the rest of an address. */
export const coverOf = (address = '') => (address.length > 10 ? address : ownPicture('logo.png'))
