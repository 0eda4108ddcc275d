import '../../mall/http'
import { reply } from '../../mall/answer'
import { logIn, type Member } from '../../mall/members'
import type { Entry } from '../../src/server/endpoint'

/** What the mall answers a member, without a phone between them. */
export async function say<Ask, Reply>(member: Member, to: Entry<Ask, Reply>, ask: Ask) {
  const { data, msg, code } = await reply('POST', to.path, ask as object, { 'x-access-token': logIn(member) })
  return { data: data as Reply, msg, code }
}
