import { Referral } from '../src/server/customer.ts'
import { perMember } from './answer.ts'
import { addMember, type Member, members, initialMembers } from './members.ts'

/** The referrer of each member, by id. The first member has customers on two levels. */
const BROUGHT_BY: Record<number, number> = { 2: 1, 3: 1, 4: 1, 5: 2, 6: 2, 7: 3 }

const referral = perMember<{ by?: Member }>(member => ({
  by: initialMembers.includes(member) ? initialMembers.find(({ id }) => id === BROUGHT_BY[member.id]) : undefined,
}))

export const referrerOf = (member: Member) => referral(member).by

/** Records who referred a new member. */
export function addReferral(member: Member, by: number | string | undefined) {
  const referrer = members.find(({ id }) => id === Number(by))
  if (referrer && referrer !== member) referral(member).by = referrer
}

// A customer who joined today and hasn't bought anything.
addReferral(Object.assign(addMember('13800000009'), { nickname: '沈星禾' }), 1)

/** A member's direct customers, or with `Referral.indirect` the indirect ones. */
export const customersOf = (member: Member, kind: number | string = Referral.direct): Member[] =>
  Number(kind) !== Referral.indirect
    ? members.filter(customer => referrerOf(customer) === member)
    : customersOf(member).flatMap(customer => customersOf(customer))
