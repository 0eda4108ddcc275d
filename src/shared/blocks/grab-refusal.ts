/** Why the mall gave no red packet. A link that claims a reason proves nothing. */
export const grabRefusal = { text: '' }
