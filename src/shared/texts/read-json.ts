function parse(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '')
  } catch {
    return undefined
  }
}

/** The record that a page was given as JSON text; a broken one counts as empty. */
export const readJson = <Fields extends object>(text: string | undefined) => Object(parse(text)) as Partial<Fields>

/** The same for a list. */
export function readList<Row>(text: string | undefined): Row[] {
  const list = parse(text)
  return Array.isArray(list) ? list : []
}
