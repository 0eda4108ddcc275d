import '../../mall/http'
import { dispatch } from '../../mall/answer'
import { logIn, type Member } from '../../mall/members'
import type { Entry } from '../../src/server/endpoint'

/** Sends a member's request straight to the demo mall. */
export async function say<Ask, Reply>(member: Member, to: Entry<Ask, Reply>, ask: Ask) {
  const { data, msg, code } = await dispatch(to, ask as object, { 'x-access-token': logIn(member) })
  return { data: data as Reply, msg, code }
}
