import { type CreatorProfile, creatorApi, type FollowAsk } from '../../src/server/creator.ts'
import { shortVideoApi } from '../../src/server/short-video.ts'
import { answer, pageOf, perMember, refuse, sharedList, type Visit } from '../answer.ts'
import { type Member, memberById, initialMembers } from '../members.ts'

const follows = sharedList(() =>
  initialMembers.flatMap(({ id: from }) =>
    initialMembers.filter(({ id: to }) => from !== to && (from * to) % 3 === 2).map(({ id: to }) => ({ from, to })),
  ),
)
const signatures = ['认真生活，顺便分享', '每天一条好物视频', '爱做饭的设计师', '', '周末去露营', '植物是家人']
const profiles = perMember(({ id }) => ({
  signature: initialMembers.some(member => member.id === id) ? (signatures[id - 1] ?? '') : '',
  background: '',
}))

export const viewerOf = (visit: Visit) => (visit.guest ? undefined : visit.member)
export const isFollowing = (from: Member | undefined, to: number) =>
  Number(follows().some(row => row.from === from?.id && row.to === to))

function profileOf(member: Member, viewer: Member | undefined): CreatorProfile {
  const { id, avatar, nickname, mobile } = member
  return {
    id,
    nickname,
    avatar_url: avatar,
    background: profiles(member).background,
    signature_content: profiles(member).signature,
    follow_num: follows().filter(row => row.from === id).length,
    fans_num: follows().filter(row => row.to === id).length,
    is_follow: isFollowing(viewer, id),
    // Only members themselves see their phone number.
    ...(viewer === member && { mobile }),
  }
}

answer(creatorApi.profile, ({ user_id }, visit) =>
  profileOf(user_id ? memberById(user_id) : visit.member, viewerOf(visit)),
)
answer(creatorApi.saveProfile, ({ avatar_url, signature_content }, { member }) => {
  if (avatar_url) member.avatar = avatar_url
  profiles(member).signature = signature_content
  return null
})
answer(shortVideoApi.saveProfile, ({ background }, { member }) => {
  profiles(member).background = background
  return null
})

function follow({ user_id, type }: FollowAsk, { member }: Visit) {
  const { id: to } = memberById(user_id)
  if (to === member.id) refuse('不能关注自己')
  const index = follows().findIndex(row => row.from === member.id && row.to === to)
  if (type === 'unfollow' && index >= 0) follows().splice(index, 1)
  if (type === 'follow' && index < 0) follows().unshift({ from: member.id, to })
  return null
}
answer(creatorApi.follow, follow)
answer(shortVideoApi.follow, follow)

answer(creatorApi.followers, ({ page, user_id, follow_type }, visit) => {
  const creator = Number(user_id) || visit.member.id
  const rows = follows().filter(({ from, to }) => (follow_type === 'fans' ? to : from) === creator)
  const people = rows.map(({ from, to }) => memberById(follow_type === 'fans' ? from : to))
  return pageOf(
    people.map(member => {
      const { id, signature_content, ...profile } = profileOf(member, viewerOf(visit))
      return {
        user_id: id,
        avatar_url: profile.avatar_url,
        nickname: profile.nickname,
        is_follow: profile.is_follow,
        signature_content,
      }
    }),
    page,
    20,
  )
})
