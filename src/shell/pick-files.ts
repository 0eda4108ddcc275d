/** Lets the user choose files; an empty list when they cancel. */
export function pickFiles(accept: string, { many = false, camera = false } = {}): Promise<File[]> {
  const field = document.createElement('input')
  field.type = 'file'
  field.accept = accept
  field.multiple = many
  field.hidden = true
  if (camera) field.capture = 'environment'
  // Some phones ignore a field outside the document.
  document.body.append(field)
  return new Promise(resolve => {
    const end = () => {
      field.remove()
      resolve([...(field.files ?? [])])
    }
    field.addEventListener('change', end)
    field.addEventListener('cancel', end)
    // Older browsers, which lack `fromAsync` as well, send no `cancel`: the next touch ends the wait, unless it is the second
    // of a double tap, before the choice has opened.
    const awaitTouch = () =>
      document.querySelector('.phone')!.addEventListener('pointerdown', end, { capture: true, once: true })
    if (!('fromAsync' in Array)) setTimeout(awaitTouch, 1000)
    field.click()
  })
}
