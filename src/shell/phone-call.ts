/** Calls a number; false when it has no digits. */
export function call(number: string | number | undefined): boolean {
  const dialled = String(number ?? '').replace(/[^\d+*#-]/g, '')
  if (!/\d/.test(dialled)) return false
  open(`tel:${dialled.replaceAll('#', '%23')}`, '_self')
  return true
}
