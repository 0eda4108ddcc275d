/**
 * For forms that send a whole record: what was typed, and in all fields that nobody touched since they were `filled`
 * what stands there by now. Others may have changed them.
 */
export const overNewest = <Form extends object>(typed: Form, filled: Form, newest: Form): Form =>
  Object.fromEntries(
    Object.entries(typed).map(([name, value]) => {
      const key = name as keyof Form
      return [key, JSON.stringify(value) === JSON.stringify(filled[key]) ? newest[key] : value]
    }),
  ) as Form
