import { onEveryRequest, sharedList } from './answer.ts'
import { now } from './clock.ts'
import type { Member } from './members.ts'
import { recalculateDues } from './programmes.ts'

/** So many seconds the mall's clerk looks at whatever is applied for. */
const LOOKS = 8

export interface Application<Form, By = Member> {
  id: number
  by: By
  form: Form
  /** When it was sent, in seconds. */
  at: number
  /** 0: the clerk is looking at it; 1: accepted; 2: refused. */
  state: 0 | 1 | 2
  /** Why it was refused. */
  reason: string
}

interface Rules<Form, By> {
  /** What stands against it, perhaps one that was accepted before, in the words that the applicant reads. */
  fault?: (one: Application<Form, By>, accepted: Application<Form, By>[]) => string | false | undefined
  accept?: (one: Application<Form, By>) => void
  decline?: (one: Application<Form, By>) => void
  /** What was decided before today, the newest first. */
  past?: () => Omit<Application<Form, By>, 'id'>[]
}

/** Answers every application, with yes or with no and a reason. */
export function applicationList<Form, By = Member>({ fault, accept, decline, past = () => [] }: Rules<Form, By> = {}) {
  const all = sharedList(() =>
    past().map((one, at, { length }): Application<Form, By> => ({ ...one, id: length - at })),
  )
  onEveryRequest(all, one => {
    if (one.state || now() < one.at + LOOKS) return
    const accepted = all().filter(({ state }) => state === 1)
    one.reason = fault?.(one, accepted) || ''
    if (one.reason) decline?.(one)
    else accept?.(one)
    one.state = one.reason ? 2 : 1
    // Who was let in may have a share in orders that are there already.
    recalculateDues()
  })
  return {
    /** Everybody's, the newest first. */
    all,
    last: (by: By) => all().find(one => one.by === by),
    send: (by: By, form: Form) =>
      void all().unshift({ id: all().length + 1, by, form, at: now(), state: 0, reason: '' }),
  }
}
