/** Brings the field that a text is about into view and gives it the focus: the one with this hint, or named in it. */
export function showField(text: string) {
  const lines = [...document.querySelectorAll('.phone .van-cell:is(.van-field, :has(.upload-grid))')]
    .filter(line => !line.closest('.covered'))
    .map(line => ({
      name: line.querySelector('.van-cell__title')?.textContent?.replace(/[:：\s]/g, ''),
      control: line.querySelector<HTMLInputElement>('input, textarea, button'),
    }))
  const named = lines
    .filter(({ name }) => name && text.includes(name))
    .sort((one, next) => next.name!.length - one.name!.length)
  const { control } = lines.find(({ control }) => control?.placeholder === text) ?? named[0] ?? {}
  control?.scrollIntoView({ block: 'center' })
  control?.focus({ preventScroll: true })
}
