/** Lets the user pick files of the phone; none when they cancel. */
export function pickFiles(accept: string, { many = false, camera = false } = {}): Promise<File[]> {
  const field = document.createElement('input')
  field.type = 'file'
  field.accept = accept
  field.multiple = many
  field.hidden = true
  if (camera) field.capture = 'environment'
  // Some phones forget a field that stands nowhere.
  document.body.append(field)
  return new Promise(resolve => {
    const end = () => {
      field.remove()
      resolve([...(field.files ?? [])])
    }
    field.addEventListener('change', end)
    field.addEventListener('cancel', end)
    // Older browsers, which lack "fromAsync" as well, don't say that nothing was chosen: the next touch does.
    if (!('fromAsync' in Array))
      document.querySelector('.phone')!.addEventListener('pointerdown', end, { capture: true, once: true })
    field.click()
  })
}
