const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** The fields of `record` that the member hasn't changed in the form. */
export const unchangedFields = <Form extends object>(typed: Form, record: Partial<Form>): Partial<Form> =>
  Object.fromEntries(
    Object.entries(record).filter(([name, value]) => isSame(typed[name as keyof Form], value)),
  ) as Partial<Form>

/**
 * For forms that send a whole record. Fields that the member hasn't changed since the form was `filled` get the mall's
 * newest values: others may have changed them meanwhile.
 */
export const mergeNewest = <Form extends object>(typed: Form, filled: Partial<Form>, newest: Form): Form => ({
  ...typed,
  ...Object.fromEntries(Object.keys(unchangedFields(typed, filled)).map(name => [name, newest[name as keyof Form]])),
})
