/** told`${num}件`: a text around what the mall has said; nothing where a part of it is missing. */
export const told = (words: TemplateStringsArray, ...parts: unknown[]) =>
  parts.some(part => part === undefined || part === null || part === '') ? '' : String.raw({ raw: words }, ...parts)
