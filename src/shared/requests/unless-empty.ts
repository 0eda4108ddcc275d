/** Undefined for an empty record: some malls send [] or {} where there is none. */
export const unlessEmpty = <Fields extends object>(record: Fields | null | undefined) =>
  record && Object.keys(record).length ? (record as Exclude<Fields, unknown[]>) : undefined
