/** The mall's reason for refusing a red packet. Kept here since a link could claim any reason. */
export const grabRefusal = { text: '' }
