import { ReviewStatus } from '../src/server/review-status.ts'
import { onEveryRequest, sharedList } from './answer.ts'
import { now } from './clock.ts'
import type { Member } from './members.ts'
import { recalculateDues } from './programmes.ts'

/** Seconds until an application is decided. */
const TIME_TO_DECIDE = 8

export interface Application<Form, By = Member> {
  id: number
  /** The applicant. */
  by: By
  form: Form
  /** Unix time in seconds. */
  at: number
  state: ReviewStatus
  reason: string
}

interface Rules<Form, By> {
  /** The reason for a refusal, as the applicant reads it. May compare with the accepted applications. */
  fault?: (application: Application<Form, By>, accepted: Application<Form, By>[]) => string | false | undefined
  accept?: (application: Application<Form, By>) => void
  decline?: (application: Application<Form, By>) => void
  /** Applications decided before today, newest first. */
  past?: () => Omit<Application<Form, By>, 'id'>[]
}

/** Applications of one kind, decided automatically after a few seconds. */
export function applicationList<Form, By = Member>({ fault, accept, decline, past = () => [] }: Rules<Form, By> = {}) {
  const all = sharedList(() =>
    past().map((application, at, { length }): Application<Form, By> => ({ ...application, id: length - at })),
  )
  onEveryRequest(all, application => {
    if (application.state !== ReviewStatus.inReview || now() < application.at + TIME_TO_DECIDE) return
    const accepted = all().filter(({ state }) => state === ReviewStatus.approved)
    application.reason = fault?.(application, accepted) || ''
    if (application.reason) decline?.(application)
    else accept?.(application)
    application.state = application.reason ? ReviewStatus.refused : ReviewStatus.approved
    // An accepted member may have a share in existing orders.
    recalculateDues()
  })
  return {
    /** All members' applications, newest first. */
    all,
    last: (by: By) => all().find(application => application.by === by),
    send: (by: By, form: Form) =>
      void all().unshift({ id: all().length + 1, by, form, at: now(), state: ReviewStatus.inReview, reason: '' }),
  }
}
