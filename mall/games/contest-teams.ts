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
  recordOf,
  teamEntryState,
  statusOf,
  type EntryWithTeam,
  teamFigure,
  teamOfMember,
  teamsIn,
} from './contest-book.ts'

const withTeam = () => entries().filter((entry): entry is EntryWithTeam => Boolean(entry.team && entry.paidAt))
export const findTeam = (id: number | string): EntryWithTeam =>
  withTeam().find(({ team }) => team.id === Number(id)) ?? refuse('战队不存在')

/** The visitor's `TeamRequestStatus`. */
function applicationOf({ team }: EntryWithTeam, visit: Visit) {
  if (visit.guest) return TeamRequestStatus.none
  const { id } = visit.member
  if (team.members.includes(id)) return TeamRequestStatus.joined
  const application = team.applications.find(({ member }) => member === id)
  if (!application) return TeamRequestStatus.none
  return application.isRefused ? TeamRequestStatus.refused : TeamRequestStatus.inReview
}

answer(contestApi.teams, ({ activity_id }, visit) => {
  const period = findPeriod(activity_id)
  const list = teamsIn(period)
    .toSorted((entry, other) => teamFigure(other) - teamFigure(entry))
    .map((entry): ContestTeamRow => ({
      ...personOf(memberById(entry.member)),
      id: entry.team.id,
      name: entry.team.name,
      team_leader_user_id: entry.member,
      wechat_group_img: entry.team.picture,
      performance_goal: entry.goal,
      team_member_num: entry.team.members.length,
      performance: figureText(teamFigure(entry), period),
      people_max_amount: period.perTeam,
      apply_status: applicationOf(entry, visit),
    }))
  return {
    activity: recordOf(period),
    activity_apply_status: teamEntryState(period, visit.guest ? undefined : visit.member.id),
    list,
  }
})

answer(contestApi.ownTeams, ({ limit }, { member }) =>
  pageOf(
    withTeam()
      .filter(({ team }) => team.members.includes(member.id) && !team.isRefused)
      .map(entry => {
        const { period, team, goal } = entry
        const rank = [...team.members].toSorted((a, b) => figureOf(b, period) - figureOf(a, period)).indexOf(member.id)
        return {
          id: team.id,
          name: team.name,
          team_leader_user_id: entry.member,
          team_member_num: team.members.length,
          activity_id: period.id,
          activity_name: period.name,
          activity_status: statusOf(period),
          user_id: member.id,
          performance_type: period.measure,
          performance_goal: goal,
          performance_rank: rank + 1,
          performance: figureText(figureOf(member.id, period), period),
          begin_time: recordOf(period).begin_time,
          end_time: recordOf(period).end_time,
        }
      }),
    1,
    limit,
  ),
)

answer(
  contestApi.createTeam,
  ({ activity_id, name, performance_goal, leader_mobile, wechat_group_img }, { member }) => {
    const period = findPeriod(activity_id)
    checkOpen(period, ContestType.team)
    checkGoal(performance_goal, period)
    if (!String(name).trim()) refuse('请输入战队名称')
    if (!wechat_group_img) refuse('请上传微信二维码')
    const old = entryOf(member.id, period)
    const entryState = teamEntryState(period, member.id)
    if (entryState !== (old?.paidAt ? TeamEntry.refused : TeamEntry.open))
      refuse(entryState === TeamEntry.full ? '战队名额已满' : '您已报名或已加入战队')
    const team = newTeam(String(name), member.id, String(leader_mobile), wechat_group_img)
    // A refused or unpaid team keeps its entry and fee.
    if (old) Object.assign(old, { team: { ...team, id: old.team!.id }, goal: String(performance_goal) })
    else entries().unshift(newEntry(period, member.id, String(performance_goal), team))
    return feeOf(entryOf(member.id, period)!)
  },
)

answer(contestApi.withdrawTeam, ({ id }, visit) => {
  const { member } = visit
  const period = findPeriod(id)
  const old = entryOf(member.id, period)
  if (!old?.team?.isRefused) refuse('没有可以取消的申请')
  entries().splice(entries().indexOf(old!), 1)
  if (period.price) move(member, 'balance', period.price, '挑战赛报名经费退回', 'pk', old!.orderNo)
  visit.msg = '申请已取消，报名经费已退回'
  return null
})

answer(contestApi.team, ({ team_id }, visit) => {
  const entry = findTeam(team_id)
  const { period, team, goal } = entry
  return {
    team: {
      id: team.id,
      name: team.name,
      activity_id: period.id,
      wechat_group_img: team.picture,
      performance_goal: goal,
      team_member_num: team.members.length,
      performance: figureText(teamFigure(entry), period),
      performance_type: period.measure,
      teamLeader: personOf(memberById(entry.member)),
      activity: recordOf(period),
    },
    list: team.members
      .toSorted((a, b) => figureOf(b, period) - figureOf(a, period))
      .map(id => ({
        user_id: id,
        performance: figureText(figureOf(id, period), period),
        user: personOf(memberById(id)),
      })),
    is_team_leader: !visit.guest && visit.member.id === entry.member ? 1 : 0,
    apply_status: applicationOf(entry, visit),
  }
})

const isFull = ({ period, team }: EntryWithTeam) => period.perTeam >= 0 && team.members.length >= period.perTeam

/** Whether a member is in a team, or has entered one that is still in review. */
const isTaken = (member: number, period: Period) =>
  Boolean(teamOfMember(member, period) || entryOf(member, period)?.paidAt)

function addToTeam(entry: EntryWithTeam, member: number) {
  checkOpen(entry.period, ContestType.team)
  if (isFull(entry)) refuse('战队人数已满')
  if (isTaken(member, entry.period)) refuse('该会员已加入其他战队')
  // Withdraws the member's requests to other teams.
  for (const { team, period } of withTeam())
    if (period === entry.period) team.applications = team.applications.filter(asked => asked.member !== member)
  entry.team.members.push(member)
}

function checkFree(entry: EntryWithTeam, member: Member) {
  checkOpen(entry.period, ContestType.team)
  if (entry.team.members.includes(member.id)) refuse('您已在该战队中')
  if (isTaken(member.id, entry.period)) refuse('您已加入其他战队')
  if (isFull(entry)) refuse('战队人数已满')
}

answer(contestApi.joinTeam, ({ team_id }, visit) => {
  const { member } = visit
  const entry = findTeam(team_id)
  checkFree(entry, member)
  if (entry.team.applications.some(asked => asked.member === member.id)) refuse('您已申请，请等待队长审核')
  entry.team.applications.push({ id: ++applications, member: member.id, at: now() })
  visit.msg = '申请已提交，请等待队长审核'
  return null
})
/** Ids of new requests; those of the sample requests are lower. */
let applications = 1000

answer(contestApi.acceptInvitation, ({ team_id }, visit) => {
  const entry = findTeam(team_id)
  checkFree(entry, visit.member)
  addToTeam(entry, visit.member.id)
  visit.msg = '加入成功'
  return null
})

/** Only the leader decides. */
function teamLedBy(member: Member, matches: (entry: EntryWithTeam) => boolean) {
  return withTeam().find(entry => entry.member === member.id && matches(entry)) ?? refuse('只有队长可以操作')
}

answer(contestApi.teamApplications, ({ team_id, limit }, { member }) => {
  const { team } = teamLedBy(member, entry => entry.team.id === Number(team_id))
  team.isLeaderActive = true
  return pageOf(
    team.applications
      .filter(({ isRefused }) => !isRefused)
      .map(({ id, member: by, at }) => ({ id, created_at: timeText(at), user: personOf(memberById(by)) })),
    1,
    limit,
  )
})

const applicationFor = (member: Member, id: number | string) => {
  const entry = teamLedBy(member, ({ team }) => team.applications.some(application => application.id === Number(id)))
  return { entry, application: entry.team.applications.find(application => application.id === Number(id))! }
}
answer(contestApi.accept, ({ apply_id }, visit) => {
  const { entry, application } = applicationFor(visit.member, apply_id)
  addToTeam(entry, application.member)
  visit.msg = '已同意'
  return null
})
answer(contestApi.refuse, ({ apply_id }, visit) => {
  applicationFor(visit.member, apply_id).application.isRefused = true
  visit.msg = '已拒绝'
  return null
})
answer(contestApi.removeMember, ({ team_id, user_id }, visit) => {
  const { team, period } = teamLedBy(visit.member, entry => entry.team.id === Number(team_id))
  checkOpen(period, ContestType.team)
  if (Number(user_id) === visit.member.id) refuse('不能踢出自己')
  if (!team.members.includes(Number(user_id))) refuse('该会员不在战队中')
  team.members = team.members.filter(id => id !== Number(user_id))
  visit.msg = '已踢出'
  return null
})

// Applicants are accepted after a minute unless the leader has opened the requests.
onEveryRequest(withTeam, entry => {
  if (entry.team.isLeaderActive) return
  for (const { member, at, isRefused } of entry.team.applications)
    if (!isRefused && !isTaken(member, entry.period) && now() - at >= MINUTE) addToTeam(entry, member)
})
