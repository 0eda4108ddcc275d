import { contestApi, ContestType } from '@/server/contest'
import { askMall, type Options } from '@/session/request'

/** Asks for a contest and the member's entry in it. */
export const getContest = (type: ContestType, id: number, options?: Options) =>
  type === ContestType.individual
    ? askMall(contestApi.detail, { activity_id: id }, options)
    : askMall(contestApi.teamContest, { id }, options)
