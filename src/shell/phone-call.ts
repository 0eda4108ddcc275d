/** Calls a number, the first if there are several; false when it has no digits. */
export function call(number: string | number | undefined): boolean {
  const [first] = /^\D*[^/、,，;；\p{Script=Han}]*/u.exec(String(number ?? ''))!
  const dialled = first.replace(/[^\d+*#-]/g, '')
  if (!/\d/.test(dialled)) return false
  open(`tel:${dialled.replaceAll('#', '%23')}`, '_self')
  return true
}
