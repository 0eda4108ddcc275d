import { clerkApi, type ClerkName } from '../../src/server/clerk.ts'
import { storeApi } from '../../src/server/store.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { stores } from '../data/stores.ts'
import { findMember, type Member } from '../members.ts'

/** Whether a member is registered as a clerk. The first member is one from the start. */
const registrations = perMember(({ id }) => ({ isClerk: id === 1 }))

/** Refuses members who aren't registered as clerks. */
export function requireClerk(member: Member): Member {
  if (!registrations(member).isClerk) refuse('请先绑定核销员身份！')
  return member
}

function registerClerk({ name, mobile }: ClerkName, member: Member) {
  const clerk = findMember(mobile)
  if (!clerk || clerk.nickname !== name || !stores.some(({ clerks }) => clerks.includes(clerk.id)))
    refuse('核销员信息不存在')
  if (clerk !== member) refuse('请登录核销员本人的账号')
  registrations(member).isClerk = true
  return { check_id: member.id }
}
answer(clerkApi.login, (ask, { member }) => registerClerk(ask, member))
answer(storeApi.registerClerk, (ask, { member }) => registerClerk(ask, member))
answer(storeApi.clerkState, (_, { member }) => ({ check_id: requireClerk(member).id }))
