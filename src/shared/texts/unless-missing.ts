/** unlessMissing`${num}件`: a text that is empty if one of its values is missing. */
export const unlessMissing = (words: TemplateStringsArray, ...parts: unknown[]) =>
  parts.some(part => part === undefined || part === null || part === '') ? '' : String.raw({ raw: words }, ...parts)
