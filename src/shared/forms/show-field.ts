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
  const { control } = fields.find(({ control }) => control?.placeholder === refusal) ?? named ?? {}
  control?.scrollIntoView({ block: 'center' })
  control?.focus({ preventScroll: true })
}
