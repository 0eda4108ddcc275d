/** After a release the old client finds no further pages: it is loaded anew. */
export async function renew() {
  const own = document.querySelector('script[type=module]')?.getAttribute('src')
  const reply = await fetch(location.pathname, { cache: 'no-store' })
  if (own && reply.ok && !(await reply.text()).includes(own)) location.reload()
}
