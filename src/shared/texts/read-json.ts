function parse(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '')
  } catch {
    return undefined
  }
}

/** Reads a record from JSON text. An invalid text is an empty record. */
export const readJson = <Fields extends object>(text: string | undefined) => Object(parse(text)) as Partial<Fields>

/** Reads a list from JSON text. An invalid text is an empty list. */
export function readList<Row>(text: string | undefined): Row[] {
  const list = parse(text)
  return Array.isArray(list) ? list : []
}
