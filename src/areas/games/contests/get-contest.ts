import { contestApi, ContestType } from '@/server/contest'
import { get, type Options } from '@/session/request'

/** Asks for a contest and the member's entry in it. */
export const getContest = (type: ContestType, id: number, options?: Options) =>
  type === ContestType.individual
    ? get(contestApi.detail, { activity_id: id }, options)
    : get(contestApi.teamContest, { id }, options)
