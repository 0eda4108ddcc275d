/*
 * Runs two programmes in which members become agents of regions and earn a share of the orders
 * delivered there. An application passes from `apply` into the programme's list in `applications`;
 * once approved, the same entry is the agency, and its id links it to earnings, logs and the
 * client's `agent_id`. `earnings` works out commissions by comparing delivery addresses with the
 * agents' areas. One loop registers the same handlers for both programmes, and the older entries
 * at the end work on the `area` programme alone.
 */
import {
  olderAreaAgentApi,
  areaAgentApi,
  type AreaAgent,
  AreaCommissionStatus,
  AreaDepth,
  type AreaApplicationForm,
  type AreaEntries,
  type AreaRegion,
  type AreaTree,
  consumptionAreaApi,
} from '../../src/server/area-agent.ts'
import { Referral } from '../../src/server/customer.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { placeText } from '../addresses.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { type Application, applicationList } from '../applications.ts'
import { DAY, now, minuteText, timeOf } from '../clock.ts'
import { regions, townsOf } from '../district.ts'
import { maskMobile, type Member, initialMembers } from '../members.ts'
import { yuan } from '../money.ts'
import { type Earning, programme as shareOut, sumsOf } from '../programmes.ts'
import { customersOf } from '../referrals.ts'
import { orderLog } from './team.ts'

/** The two programmes, with the mall's numbers of the levels and an agent's shares of orders, from provinces down. */
const programmes = {
  area: { levels: [4, 3, 2, 1], rates: [0.005, 0.01, 0.02, 0.03] },
  consumption: { levels: [1, 2, 3, 4, 5], rates: [0.004, 0.008, 0.015, 0.02, 0.02] },
}
type Programme = keyof typeof programmes
const AREA_LEVELS = ['省代', '市代', '区代', '镇代']
const CONSUMPTION_LEVELS = ['省级代理', '市级代理', '区县代理', '乡镇代理', '街道代理']
/** In the order of `AreaDepth`. */
const KINDS = ['province', 'city', 'district', 'town', 'street'] as const

/**
 * What a member applies for. `depth` can be greater than the length of `area`: a street agent has
 * depth 5 but a path of four regions that ends at the town.
 */
interface Agency {
  realname: string
  mobile: string
  /** The path to the area, from the province down. */
  area: { id: number; name: string }[]
  /** An `AreaDepth`. */
  depth: number
}
type AgencyApplication = Application<Agency>

/** Other regions have ids of six digits. A town's id is that of its district and three more digits. */
const isTown = (id: number) => id > 999_999
const districtOfTown = (id: number) => Math.floor(id / 1000)

const regionById = (id: number) =>
  (isTown(id) ? townsOf(districtOfTown(id)) : regions).find(region => region.id === id) ?? refuse('请选择正确的区域')
/**
 * 0 stands above the provinces and ends the recursion of `pathTo`. An unknown id gets 0 as well,
 * and `regionById` then refuses it.
 */
const parentOf = (id: number) =>
  isTown(id) ? districtOfTown(id) : (regions.find(region => region.id === id)?.parent_id ?? 0)
/** The path to a region, from the province down. */
const pathTo = (id: number): Agency['area'] => (id ? [...pathTo(parentOf(id)), { id, name: regionById(id).name }] : [])
const areaText = ({ form }: AgencyApplication) => placeText(form.area.map(({ name }) => name))

const TAKEN = '该区域已有代理，请选择其他区域'

const { inReview, approved, refused } = ReviewStatus

/** Applications from before today: ids of members and regions. */
const INITIAL_APPLICATIONS: [member: number, region: number, state: ReviewStatus][] = [
  [1, 310_000, refused],
  [1, 330_100, approved],
  [2, 330_106, approved],
  [3, 330_106_001, approved],
  [4, 330_105, approved],
  [5, 310_000, approved],
  [6, 440_000, approved],
]

const regionIdOf = ({ form }: AgencyApplication) => form.area.at(-1)!.id
const isApproved = ({ state }: AgencyApplication) => state === approved

/** A region can have only one agent. */
const newApplicationList = () =>
  applicationList<Agency>({
    fault: (application, agents) => agents.some(agent => regionIdOf(agent) === regionIdOf(application)) && TAKEN,
    // The position in the table sets the age: the first application is 60 days old, the next 61.
    // The refused one asks for 310000, the region that member 5 holds, which fits the reason
    // `TAKEN`.
    past: () =>
      INITIAL_APPLICATIONS.map(([id, region, state], index) => {
        const by = initialMembers[id - 1]!
        const path = pathTo(region)
        const form = { realname: by.nickname, mobile: by.mobile, area: path, depth: path.length }
        return { by, form, at: now() - (60 + index) * DAY, state, reason: state === refused ? TAKEN : '' }
      }),
  })
/**
 * Separate lists, so a region can have one agent in each programme.
 */
const applications = { area: newApplicationList(), consumption: newApplicationList() }
const agentsOf = (programme: Programme) => applications[programme].all().filter(isApproved)

const applicationsOf = (member: Member, programme: Programme) =>
  applications[programme].all().filter(({ by }) => by === member)
const agenciesOf = (member: Member, programme: Programme) => applicationsOf(member, programme).filter(isApproved)

/** Commissions for orders delivered to an agent's area. An earning's `kind` is the id of the agent's application. */
const commissionProgramme = (title: string, programme: Programme) =>
  shareOut({
    title,
    kind: `${programme}_area`,
    // An agent shares in orders placed since the `at` of the agency. Areas contain each other, so
    // one order can pay several agents: of 100 paid, the `area` programme gives 0.5 to the agent
    // of the province, 1 to that of the city, 2 to that of the district and 3 to that of the town.
    shares: ({ address, created_at }, paid) =>
      agentsOf(programme)
        // The spaces make sure that only whole names match.
        .filter(agent => timeOf(created_at) >= agent.at && `${address} `.startsWith(`${areaText(agent)} `))
        .map(({ id, by, form }) => ({
          to: by.id,
          kind: id,
          amount: paid * programmes[programme].rates[form.depth - 1]!,
        })),
  })
const earnings = {
  area: commissionProgramme('区域代理佣金', 'area'),
  consumption: commissionProgramme('消费区域佣金', 'consumption'),
}

/**
 * A member can have several agencies in a programme; `kind` picks out the earnings of this one.
 */
const commissionsOf = (programme: Programme, { by, id }: AgencyApplication) =>
  earnings[programme](by).filter(({ kind }) => kind === id)

const { pending, settled, invalid } = AreaCommissionStatus
/**
 * Lost comes first, so an earning that is both lost and settled counts as invalid.
 */
const statusOf = ({ isSettled, isLost }: Earning) => (isLost ? invalid : isSettled ? settled : pending)
const STATES = { [pending]: '待结算', [settled]: '已结算', [invalid]: '已无效' }

const logOf = ({ order, amount, isLost }: Earning) => ({ ...orderLog(order), price: yuan(isLost ? 0 : amount) })

/** The sums of all areas of a member in a programme. */
export const areaSums = (member: Member, programme: Programme) => sumsOf(earnings[programme](member))

export const isAreaAgent = (member: Member, depth: number) =>
  agenciesOf(member, 'area').some(({ form }) => form.depth === depth)

export const areaStanding = (member: Member) => ({
  is_area_agent: agenciesOf(member, 'area').length ? 1 : 0,
  is_applying: applicationsOf(member, 'area').some(({ state }) => state === inReview) ? 1 : 0,
})

/** The area of an application. Refuses ids that don't belong together. */
function areaOf({ province_id, city_id, district_id, town_id }: AreaApplicationForm, depth: number) {
  const ids = [province_id, city_id, district_id, town_id].map(Number)
  const length = Math.min(depth, AreaDepth.town)
  const path = pathTo(ids[length - 1] ?? 0)
  // The path is built upwards from the deepest id, then compared with what was sent. For a city,
  // 330000, 330100, 0, 0 passes; a province that isn't the city's parent is refused, and so is an
  // id below the wanted depth. A missing id becomes NaN, which equals nothing, so unused ids have
  // to be sent as 0 or empty.
  if (path.length !== length || ids.some((id, index) => id !== (path[index]?.id ?? 0))) refuse('请选择正确的区域')
  return path
}

const MOBILE_LENGTH = 11

/**
 * Both forms end here, the one with ids and the older one with names. The checks come before
 * `send`, so a refused call adds nothing to the list. `path` must not be empty, since its last
 * region identifies the application.
 */
function apply(
  programme: Programme,
  member: Member,
  { realname, mobile }: { realname: string; mobile: string },
  path: Agency['area'],
  depth: number,
) {
  if (!realname || String(mobile).length < MOBILE_LENGTH) refuse('请填写真实姓名和电话号码')
  // Only the member's own applications count here; a region held by someone else is left to
  // `fault` of the list. After a refusal the member may apply for the region again.
  const earlier = applicationsOf(member, programme).find(application => regionIdOf(application) === path.at(-1)!.id)
  if (earlier && earlier.state !== refused)
    refuse(earlier.state === approved ? '您已是该区域的代理' : '您的申请正在审核中')
  applications[programme].send(member, { realname, mobile, area: path, depth })
}

// The two APIs have the same entries, so each handler is registered twice, with `programme` fixed
// by the loop.
for (const [programme, entries] of Object.entries({ area: areaAgentApi, consumption: consumptionAreaApi }) as [
  Programme,
  AreaEntries,
][]) {
  const { levels } = programmes[programme]
  // The number the client uses. In `area` it runs against the depth: a province is depth 1 and
  // level 4, a town depth 4 and level 1.
  const levelOf = (depth: number) => levels[depth - 1]!

  answer(entries.info, ({ agent_id }, { member }) => {
    const agencies = agenciesOf(member, programme)
    // Without a matching `agent_id` the last agency in the list is shown.
    const agency = agencies.find(({ id }) => id === Number(agent_id)) ?? agencies.at(-1)
    const agents = agentsOf(programme)
    const counts = KINDS.map((kind, index) => [
      `${kind}_agent_count`,
      agents.filter(({ form }) => form.depth === index + 1).length,
    ])
    return {
      info: {
        agent_id: agency?.id ?? 0,
        avatar_url: member.avatar,
        nickname: member.nickname,
        level: agency ? levelOf(agency.form.depth) : 0,
        this_area: agency ? areaText(agency) : '',
        ...sumsOf(agency ? commissionsOf(programme, agency) : []),
        ...(Object.fromEntries(counts) as Pick<AreaAgent, `${(typeof KINDS)[number]}_agent_count`>),
      },
    }
  })
  answer(entries.log, ({ page, limit, type, agent_id }, { member }) => {
    // Unlike in `info`, there is no other agency to fall back on: an unknown `agent_id` gives an
    // empty log.
    const agency = agenciesOf(member, programme).find(({ id }) => id === Number(agent_id))
    /** Undefined for all. */
    const wantedStatus = { wait_settled: pending, settled, invalid }[type]
    const rows = (agency ? commissionsOf(programme, agency) : []).filter(
      commission => wantedStatus === undefined || statusOf(commission) === wantedStatus,
    )
    return {
      ...pageOf(
        rows.map(row => ({
          ...logOf(row),
          created_at: timeOf(row.order.created_at),
          status: statusOf(row),
          price_type: 'area_commission',
        })),
        page,
        limit,
      ),
      commission_type_name_list: { area_commission: '区域佣金' },
    }
  })
  answer(entries.regions, ({ level }) => {
    const treeBelow = (parent: number, depth: number): AreaTree[] =>
      depth
        ? regions
            .filter(({ parent_id }) => parent_id === parent)
            .map(({ id, name }) => ({ id, name, list: treeBelow(id, depth - 1) }))
        : []
    // `level` is a depth here: 2 gives the provinces with their cities. The tree stops at
    // districts; towns come from `towns`, one district at a time.
    return treeBelow(0, Math.min(AreaDepth.district, Number(level)))
  })
  answer(entries.apply, (form, visit) => {
    // Level 3 of `area` is at index 1, so depth 2, a city. An unknown level has index -1, which
    // gives 0 and is refused.
    const depth = levels.indexOf(Number(form.level)) + 1 || refuse('请选择代理身份')
    apply(programme, visit.member, form, areaOf(form, depth), depth)
    visit.msg = '提交成功'
    return null
  })
  // Approved rows carry the application's id as `agent_id`, which `info` and `log` accept; for the
  // others it is 0.
  answer(entries.applications, ({ page }, { member }) =>
    pageOf(
      applicationsOf(member, programme).map(application => ({
        id: application.id,
        realname: application.form.realname,
        address: areaText(application),
        level: levelOf(application.form.depth),
        status: application.state,
        marks: isApproved(application) ? '资料齐全' : application.reason,
        created_at: minuteText(application.at),
        agent_id: isApproved(application) ? application.id : 0,
      })),
      page,
    ),
  )
  answer(entries.agentsBelow, ({ level, page, limit }, { member }) => {
    const team = [...customersOf(member), ...customersOf(member, Referral.indirect)]
    const below = agentsOf(programme).filter(
      ({ form, by }) => levelOf(form.depth) === Number(level) && team.includes(by),
    )
    return pageOf(
      below.map(agent => {
        const { id, nickname, avatar, mobile } = agent.by
        return {
          id: agent.id,
          avatar_url: avatar,
          nickname,
          address: areaText(agent),
          user_id: id,
          mobile: maskMobile(mobile),
        }
      }),
      page,
      limit,
    )
  })

  const regionRow = ({ id, name }: { id: number; name: string }): AreaRegion => {
    const depth = pathTo(id).length
    return {
      id,
      name,
      level: KINDS[depth - 1] as AreaRegion['level'],
      level_number: programme === 'consumption' ? depth : undefined,
      agent_list: agentsOf(programme)
        .filter(agent => regionIdOf(agent) === id)
        .map(({ by: { avatar, nickname } }) => ({ avatar_url: avatar, nickname })),
    }
  }
  // A missing or unreadable `parent_id` counts as 0, which lists the provinces.
  answer(entries.regionsBelow, ({ parent_id }) =>
    regions.filter(region => region.parent_id === (Number(parent_id) || 0)).map(regionRow),
  )
  answer(entries.towns, ({ district_id }) => townsOf(district_id).map(regionRow))
}

// The level is the position from 1, which has to agree with `levels` of the consumption programme.
answer(consumptionAreaApi.levels, () => CONSUMPTION_LEVELS.map((name, index) => ({ level: index + 1, name })))

const agreement = [
  '一、区域代理按所代理区域内已付款订单的金额获得佣金，买家确认收货后结算。',
  '二、一个区域只有一位代理，申请以平台审核结果为准。',
  '三、代理应当为区域内的会员提供咨询和售后协助，不得收取额外费用。',
].join('\n')

answer(olderAreaAgentApi.info, (_, { member }) => {
  const agency = agenciesOf(member, 'area').at(-1)
  if (!agency) {
    const [last] = applicationsOf(member, 'area')
    // A member who has not applied yet gets the status of an application in review too; `is_apply`
    // tells the two apart, 1 for the former and 0 for the latter.
    const status = last?.state ?? inReview
    const isWaiting = last?.state === inReview
    const standing = { protocol: agreement, is_apply: isWaiting ? 0 : 1, status, reason: last?.reason }
    refuse(isWaiting ? '您的申请正在审核中' : '您还不是区域代理', 1, standing)
  }
  return {
    avatar_url: member.avatar,
    nickname: member.nickname,
    user_id: member.id,
    level_name: AREA_LEVELS[agency.form.depth - 1]!,
    is_area: 1,
    ...sumsOf(commissionsOf('area', agency)),
  }
})
answer(olderAreaAgentApi.log, ({ page, status }, { member }) => {
  // The client's number is a position: 0 for all, then pending, settled and invalid. Other numbers
  // find nothing and show all too.
  const wantedStatus = [undefined, pending, settled, invalid][Number(status)]
  const agency = agenciesOf(member, 'area').at(-1)
  const rows = (agency ? commissionsOf('area', agency) : []).filter(
    commission => wantedStatus === undefined || statusOf(commission) === wantedStatus,
  )
  return pageOf(
    rows.map(row => ({ ...logOf(row), status: STATES[statusOf(row)]! })),
    page,
  )
})
answer(olderAreaAgentApi.apply, ({ address, ...person }, visit) => {
  const names = address.split(' ')
  const path = names.reduce<Agency['area']>((above, name) => {
    const parent = above.at(-1)?.id ?? 0
    // The first three names are looked up in `regions`, the fourth among the towns of the district
    // found just before. A name counts only inside its parent, so equal names elsewhere don't
    // matter.
    const inside =
      above.length < AreaDepth.district ? regions.filter(region => region.parent_id === parent) : townsOf(parent)
    return [...above, inside.find(region => region.name === name) ?? refuse('请选择正确的区域')]
  }, [])
  // Fewer names would otherwise pass as an application for a whole district, city or province.
  if (path.length !== AreaDepth.town) refuse('请选择正确的区域')
  apply('area', visit.member, person, path, AreaDepth.town)
  visit.msg = '提交成功'
  return null
})
