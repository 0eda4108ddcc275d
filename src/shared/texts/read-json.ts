/** The record that a page was given as JSON text; a broken one counts as empty. */
export function readJson<Fields extends object>(text: string | undefined): Partial<Fields> {
  try {
    return Object(JSON.parse(text ?? '')) as Partial<Fields>
  } catch {
    return {}
  }
}
