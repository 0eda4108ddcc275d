import { onEveryRequest, sharedList } from './answer.ts'
import { now } from './clock.ts'
import { ReviewStatus } from '../src/server/review-status.ts'
import type { Member } from './members.ts'
import { recalculateDues } from './programmes.ts'

/** Seconds until an application is decided. */
const LOOKS = 8

export interface Application<Form, By = Member> {
  id: number
  by: By
  form: Form
  /** Unix time in seconds. */
  at: number
  state: ReviewStatus
  reason: string
}

interface Rules<Form, By> {
  /** The reason for a refusal, as the applicant reads it. May compare with the accepted applications. */
  fault?: (one: Application<Form, By>, accepted: Application<Form, By>[]) => string | false | undefined
  accept?: (one: Application<Form, By>) => void
  decline?: (one: Application<Form, By>) => void
  /** Applications decided before today, newest first. */
  past?: () => Omit<Application<Form, By>, 'id'>[]
}

/** Applications of one kind, decided automatically after a few seconds. */
export function applicationList<Form, By = Member>({ fault, accept, decline, past = () => [] }: Rules<Form, By> = {}) {
  const all = sharedList(() =>
    past().map((one, at, { length }): Application<Form, By> => ({ ...one, id: length - at })),
  )
  onEveryRequest(all, one => {
    if (one.state !== ReviewStatus.inReview || now() < one.at + LOOKS) return
    const accepted = all().filter(({ state }) => state === ReviewStatus.approved)
    one.reason = fault?.(one, accepted) || ''
    if (one.reason) decline?.(one)
    else accept?.(one)
    one.state = one.reason ? ReviewStatus.refused : ReviewStatus.approved
    // An accepted member may have a share in existing orders.
    recalculateDues()
  })
  return {
    /** All members' applications, newest first. */
    all,
    last: (by: By) => all().find(one => one.by === by),
    send: (by: By, form: Form) =>
      void all().unshift({ id: all().length + 1, by, form, at: now(), state: ReviewStatus.inReview, reason: '' }),
  }
}
