/** The mall's last reason for refusing a red packet. The result page shows no other: a link could claim any reason. */
export const grabRefusal = { text: '' }
