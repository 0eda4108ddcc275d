import { pluginsImageRoot } from '@/settings'

/** A picture from the folder of the merchants' pages. */
export const ownPicture = (name: string) => `${pluginsImageRoot}merchant/assets/img/${name}`

/** The shop's logo, or a default one: the mall may send a short placeholder in place of an address. */
export const coverOf = (address = '') => (address.length > 10 ? address : ownPicture('logo.png'))
