/** Hands a number to the phone; false when it holds nothing to dial. */
export function call(number: string | number | undefined): boolean {
  const dialled = String(number ?? '').replace(/[^\d+*#-]/g, '')
  if (!/\d/.test(dialled)) return false
  const link = document.createElement('a')
  link.href = `tel:${encodeURIComponent(dialled)}`
  link.click()
  return true
}
