import { pluginsImageRoot } from '@/settings'

/** A picture from the merchants' folder at the mall. */
export const defaultPicture = (name: string) => `${pluginsImageRoot}merchant/assets/img/${name}`

/** The mall may send a short placeholder in place of an address. */
const LONGEST_PLACEHOLDER = 10

/** The shop's logo, or a default one. */
export const coverOf = (address = '') => (address.length > LONGEST_PLACEHOLDER ? address : defaultPicture('logo.png'))
