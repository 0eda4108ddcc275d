import { perMember } from './answer.ts'
import { addMember, type Member, members, initialMembers } from './members.ts'

/** Who brought whom, by their numbers; the demo member has customers on two levels. */
const BROUGHT_BY: Record<number, number> = { 2: 1, 3: 1, 4: 1, 5: 2, 6: 2, 7: 3 }

const guide = perMember<{ by?: Member }>(member => ({
  by: initialMembers.includes(member) ? initialMembers.find(({ id }) => id === BROUGHT_BY[member.id]) : undefined,
}))

export const referrerOf = (member: Member) => guide(member).by

/** A new member came by somebody's link. */
export function addReferral(member: Member, by: number | string | undefined) {
  const guiding = members.find(({ id }) => id === Number(by))
  if (guiding && guiding !== member) guide(member).by = guiding
}

// Somebody came today, and has bought nothing yet.
addReferral(Object.assign(addMember('13800000009'), { nickname: '沈星禾' }), 1)

/** The members whom somebody has brought, and with `level` 2 those whom they have brought. */
export const customersOf = (member: Member, level: 1 | 2 = 1): Member[] =>
  level === 1
    ? members.filter(one => referrerOf(one) === member)
    : customersOf(member).flatMap(customer => customersOf(customer))
