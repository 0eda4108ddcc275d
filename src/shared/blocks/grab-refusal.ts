/** The mall's reason for refusing a red packet. Not passed in the address: a link could claim any reason. */
export const grabRefusal = { text: '' }
