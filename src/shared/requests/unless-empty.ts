/** A record, unless it is empty: some malls write [] or {} for what isn't there. */
export const unlessEmpty = <Fields extends object>(record: Fields | null | undefined) =>
  record && Object.keys(record).length ? (record as Exclude<Fields, unknown[]>) : undefined
