import type { PageOf } from '@/server/endpoint'
import type { TeamMember } from '@/server/programme'
import { memberOf } from '@/shared/ledgers/member-of'
import { asRows } from '@/shared/requests/as-rows'
import { captionsOf } from '@/shared/texts/captions'

/** The captions of a programme. */
export type Words = ReturnType<typeof captionsOf>

/** Default captions, for programmes that the mall can't rename. */
export const defaultCaptions = captionsOf(() => null)

export interface Team {
  words: Words
  /** The member, or the one who invited them. */
  person?: { name: string; picture?: string; facts: string[] }
  heading?: string
  levels?: readonly { level: number | string; name: string; count?: number | string }[]
  /** A second row of tabs for the whole team. */
  kinds?: readonly string[]
  /** Level 0 is the whole team. */
  ask: (page: number, level: number, kind: number) => Promise<PageOf<TeamMember>>
}

/** A member's team by level, as the `Standing` that `ProgrammePage` shows. */
export const teamStanding = ({ words, person, heading, levels = [], kinds, ask }: Team) => ({
  person,
  heading: levels.length ? heading : undefined,
  figures: levels.flatMap(({ name, count }) => (count == null ? [] : [{ name, value: `${count}人` }])),
  tabs: [{ level: 0, name: '全部' }, ...levels].map(({ level, name }) => ({
    name,
    kinds: Number(level) ? undefined : kinds,
    ask: async (page: number, kind: number) => asRows(await ask(page, Number(level), kind), row => rowOf(row, words)),
  })),
})

const rowOf = (row: TeamMember, { caption, inUnit }: Words) => ({
  ...memberOf(row),
  time: [row.mobile, row.created_at].filter(Boolean).join(' '),
  timeText: '',
  lines: [
    [caption('my_team_total', '团队总数'), `${row.team_count ?? 0}个`],
    [caption('my_team_direct_push_total', '直推总数'), `${row.first_team_count ?? 0}人`],
    [caption('my_team_interpulsion_total', '间推总数'), `${row.other_team_count ?? 0}人`],
    [caption('my_team_cumulative_income', '累计收益'), inUnit(row.total_price), 'large'],
  ] as const,
})
