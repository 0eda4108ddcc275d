import { contestApi, type ContestTeamRow, ContestType, TeamEntry, TeamRequestStatus } from '../../src/server/contest.ts'
import { answer, onEveryRequest, pageOf, refuse, type Visit } from '../answer.ts'
import { MINUTE, now, timeText } from '../clock.ts'
import { move } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import {
  checkGoal,
  checkOpen,
  entries,
  entryOf,
  feeOf,
  figureOf,
  figureText,
  findPeriod,
  newEntry,
  newTeam,
  type Period,
  personOf,
  shown,
  standingInTeams,
  statusOf,
  type EntryWithTeam,
  teamFigure,
  teamOfMember,
  teamsIn,
} from './contest-book.ts'

const withTeam = () => entries().filter((one): one is EntryWithTeam => Boolean(one.team && one.paidAt))
export const findTeam = (id: number | string): EntryWithTeam =>
  withTeam().find(({ team }) => team.id === Number(id)) ?? refuse('战队不存在')

/** The visitor's `TeamRequestStatus`. */
function applicationOf({ team }: EntryWithTeam, visit: Visit) {
  if (visit.guest) return TeamRequestStatus.none
  const { id } = visit.member
  if (team.members.includes(id)) return TeamRequestStatus.joined
  const asked = team.applications.find(({ member }) => member === id)
  if (!asked) return TeamRequestStatus.none
  return asked.isRefused ? TeamRequestStatus.refused : TeamRequestStatus.inReview
}

answer(contestApi.teams, ({ activity_id }, visit) => {
  const of = findPeriod(activity_id)
  const list = teamsIn(of)
    .toSorted((one, other) => teamFigure(other) - teamFigure(one))
    .map((one): ContestTeamRow => ({
      ...personOf(memberById(one.member)),
      id: one.team.id,
      name: one.team.name,
      team_leader_user_id: one.member,
      wechat_group_img: one.team.picture,
      performance_goal: one.goal,
      team_member_num: one.team.members.length,
      performance: figureText(teamFigure(one), of),
      people_max_amount: of.perTeam,
      apply_status: applicationOf(one, visit),
    }))
  return {
    activity: shown(of),
    activity_apply_status: standingInTeams(of, visit.guest ? undefined : visit.member.id),
    list,
  }
})

answer(contestApi.ownTeams, ({ limit }, { member }) =>
  pageOf(
    withTeam()
      .filter(({ team }) => team.members.includes(member.id) && !team.isRefused)
      .map(one => {
        const { period: of, team, goal } = one
        const rank = [...team.members].toSorted((a, b) => figureOf(b, of) - figureOf(a, of)).indexOf(member.id)
        return {
          id: team.id,
          name: team.name,
          team_leader_user_id: one.member,
          team_member_num: team.members.length,
          activity_id: of.id,
          activity_name: of.name,
          activity_status: statusOf(of),
          user_id: member.id,
          performance_type: of.measure,
          performance_goal: goal,
          performance_rank: rank + 1,
          performance: figureText(figureOf(member.id, of), of),
          begin_time: shown(of).begin_time,
          end_time: shown(of).end_time,
        }
      }),
    1,
    limit,
  ),
)

answer(
  contestApi.createTeam,
  ({ activity_id, name, performance_goal, leader_mobile, wechat_group_img }, { member }) => {
    const of = findPeriod(activity_id)
    checkOpen(of, ContestType.team)
    checkGoal(performance_goal, of)
    if (!String(name).trim()) refuse('请输入战队名称')
    if (!wechat_group_img) refuse('请上传微信二维码')
    const old = entryOf(member.id, of)
    const standing = standingInTeams(of, member.id)
    if (standing !== (old?.paidAt ? TeamEntry.refused : TeamEntry.open))
      refuse(standing === TeamEntry.full ? '战队名额已满' : '您已报名或已加入战队')
    const team = newTeam(String(name), member.id, String(leader_mobile), wechat_group_img)
    // A refused or unpaid team keeps its entry and fee.
    if (old) Object.assign(old, { team: { ...team, id: old.team!.id }, goal: String(performance_goal) })
    else entries().unshift(newEntry(of, member.id, String(performance_goal), team))
    return feeOf(entryOf(member.id, of)!)
  },
)

answer(contestApi.withdrawTeam, ({ id }, visit) => {
  const { member } = visit
  const of = findPeriod(id)
  const old = entryOf(member.id, of)
  if (!old?.team?.isRefused) refuse('没有可以取消的申请')
  entries().splice(entries().indexOf(old!), 1)
  if (of.price) move(member, 'balance', of.price, '挑战赛报名经费退回', 'pk', old!.orderNo)
  visit.msg = '申请已取消，报名经费已退回'
  return null
})

answer(contestApi.team, ({ team_id }, visit) => {
  const one = findTeam(team_id)
  const { period: of, team, goal } = one
  return {
    team: {
      id: team.id,
      name: team.name,
      activity_id: of.id,
      wechat_group_img: team.picture,
      performance_goal: goal,
      team_member_num: team.members.length,
      performance: figureText(teamFigure(one), of),
      performance_type: of.measure,
      teamLeader: personOf(memberById(one.member)),
      activity: shown(of),
    },
    list: team.members
      .toSorted((a, b) => figureOf(b, of) - figureOf(a, of))
      .map(id => ({
        user_id: id,
        performance: figureText(figureOf(id, of), of),
        user: personOf(memberById(id)),
      })),
    is_team_leader: !visit.guest && visit.member.id === one.member ? 1 : 0,
    apply_status: applicationOf(one, visit),
  }
})

const isFull = ({ period: of, team }: EntryWithTeam) => of.perTeam >= 0 && team.members.length >= of.perTeam

/** Whether a member is in a team, or has entered one that is still in review. */
const isTaken = (member: number, of: Period) => Boolean(teamOfMember(member, of) || entryOf(member, of)?.paidAt)

function takeIn(one: EntryWithTeam, member: number) {
  checkOpen(one.period, ContestType.team)
  if (isFull(one)) refuse('战队人数已满')
  if (isTaken(member, one.period)) refuse('该会员已加入其他战队')
  // Withdraws the member's requests to other teams.
  for (const { team, period } of withTeam())
    if (period === one.period) team.applications = team.applications.filter(asked => asked.member !== member)
  one.team.members.push(member)
}

function checkFree(one: EntryWithTeam, member: Member) {
  checkOpen(one.period, ContestType.team)
  if (one.team.members.includes(member.id)) refuse('您已在该战队中')
  if (isTaken(member.id, one.period)) refuse('您已加入其他战队')
  if (isFull(one)) refuse('战队人数已满')
}

answer(contestApi.joinTeam, ({ team_id }, visit) => {
  const { member } = visit
  const one = findTeam(team_id)
  checkFree(one, member)
  if (one.team.applications.some(asked => asked.member === member.id)) refuse('您已申请，请等待队长审核')
  one.team.applications.push({ id: ++applications, member: member.id, at: now() })
  visit.msg = '申请已提交，请等待队长审核'
  return null
})
let applications = 1000

answer(contestApi.acceptInvitation, ({ team_id }, visit) => {
  const one = findTeam(team_id)
  checkFree(one, visit.member)
  takeIn(one, visit.member.id)
  visit.msg = '加入成功'
  return null
})

/** Only the leader decides. */
function led(member: Member, is: (one: EntryWithTeam) => boolean) {
  return withTeam().find(one => one.member === member.id && is(one)) ?? refuse('只有队长可以操作')
}

answer(contestApi.teamApplications, ({ team_id, limit }, { member }) => {
  const { team } = led(member, one => one.team.id === Number(team_id))
  team.isLeaderActive = true
  return pageOf(
    team.applications
      .filter(({ isRefused }) => !isRefused)
      .map(({ id, member: by, at }) => ({ id, created_at: timeText(at), user: personOf(memberById(by)) })),
    1,
    limit,
  )
})

const asked = (member: Member, id: number | string) => {
  const one = led(member, ({ team }) => team.applications.some(by => by.id === Number(id)))
  return { one, application: one.team.applications.find(by => by.id === Number(id))! }
}
answer(contestApi.accept, ({ apply_id }, visit) => {
  const { one, application } = asked(visit.member, apply_id)
  takeIn(one, application.member)
  visit.msg = '已同意'
  return null
})
answer(contestApi.refuse, ({ apply_id }, visit) => {
  asked(visit.member, apply_id).application.isRefused = true
  visit.msg = '已拒绝'
  return null
})
answer(contestApi.removeMember, ({ team_id, user_id }, visit) => {
  const { team, period } = led(visit.member, one => one.team.id === Number(team_id))
  checkOpen(period, ContestType.team)
  if (Number(user_id) === visit.member.id) refuse('不能踢出自己')
  if (!team.members.includes(Number(user_id))) refuse('该会员不在战队中')
  team.members = team.members.filter(id => id !== Number(user_id))
  visit.msg = '已踢出'
  return null
})

// Applicants are accepted after a minute unless the leader has opened the requests.
onEveryRequest(withTeam, one => {
  if (one.team.isLeaderActive) return
  for (const { member, at, isRefused } of one.team.applications)
    if (!isRefused && !isTaken(member, one.period) && now() - at >= MINUTE) takeIn(one, member)
})
