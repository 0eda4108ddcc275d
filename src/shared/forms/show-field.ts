/** Focuses the field that a refusal is about: the one with the same text as its hint, or whose label the text contains. */
export function showField(refusal: string) {
  const shown = [...document.querySelectorAll('.phone .van-cell:is(.van-field, :has(.upload-grid))')].filter(
    line => !line.closest('.covered, [style*="display: none"]'),
  )
  const inSheet = shown.filter(line => line.closest('.van-popup'))
  const fields = (inSheet.length ? inSheet : shown).map(line => ({
    label: line.querySelector('.van-cell__title')?.textContent?.replace(/[:：\s]/g, '') ?? '',
    control: line.querySelector<HTMLInputElement>('input, textarea, button'),
  }))
  const [named] = fields
    .filter(({ label }) => label && refusal.includes(label))
    .sort((one, next) => next.label.length - one.label.length)
  const { control } = fields.find(({ control }) => control?.placeholder === refusal) ?? named ?? {}
  control?.scrollIntoView({ block: 'center' })
  control?.focus({ preventScroll: true })
}
