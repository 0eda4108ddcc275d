const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** The fields of `record` that stand in the form unchanged. */
export const untouched = <Form extends object>(typed: Form, record: Partial<Form>): Partial<Form> =>
  Object.fromEntries(
    Object.entries(record).filter(([name, value]) => isSame(typed[name as keyof Form], value)),
  ) as Partial<Form>

/**
 * For forms that send a whole record: what was typed, and in all fields that are as they were `filled` the mall's
 * newest values, since others may have changed them.
 */
export const overNewest = <Form extends object>(typed: Form, filled: Partial<Form>, newest: Form): Form => ({
  ...typed,
  ...Object.fromEntries(Object.keys(untouched(typed, filled)).map(name => [name, newest[name as keyof Form]])),
})
