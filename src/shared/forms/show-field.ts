/** Focuses the field that a refusal is about: the refusal equals its placeholder, or contains its label. */
export function showField(refusal: string) {
  const shown = [...document.querySelectorAll('.phone .van-cell:is(.van-field, :has(.upload-grid))')].filter(
    field => !field.closest('.covered, [style*="display: none"]'),
  )
  const inSheet = shown.filter(field => field.closest('.van-popup'))
  const fields = (inSheet.length ? inSheet : shown).map(field => ({
    label: field.querySelector('.van-cell__title')?.textContent?.replace(/[:：\s]/g, '') ?? '',
    control: field.querySelector<HTMLInputElement>('input, textarea, button'),
  }))
  // The longest label, since it may contain another field's.
  const [named] = fields
    .filter(({ label }) => label && refusal.includes(label))
    .sort((one, next) => next.label.length - one.label.length)
  const exact = fields.filter(({ control }) => control?.placeholder === refusal)
  // Forms may repeat their fields. "第2个商品：…" is about the second one of a name, other refusals about an empty one.
  const matches = exact.length ? exact : fields.filter(({ label }) => label === named?.label)
  const place = Number(/^第(\d+)个/.exec(refusal)?.[1])
  const { control } = matches[place - 1] ?? matches.find(({ control }) => !control?.value) ?? matches[0] ?? {}
  control?.scrollIntoView({ block: 'center' })
  control?.focus({ preventScroll: true })
}
