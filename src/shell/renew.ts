/** Whether a release has taken the place of this client: then it finds no further pages. */
export async function isOutdated() {
  const own = document.querySelector('script[type=module]')?.getAttribute('src')
  const reply = await fetch(location.pathname, { cache: 'no-store' })
  return Boolean(own) && reply.ok && !(await reply.text()).includes(own!)
}

/** The old client is loaded anew. */
export async function renew() {
  if (await isOutdated()) location.reload()
}
