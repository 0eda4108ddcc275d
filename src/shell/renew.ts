import { confirm } from './feedback'

/** Whether a release has taken the place of this client: then it finds no further pages. */
async function isOutdated() {
  const own = document.querySelector('script[type=module]')?.getAttribute('src')
  const reply = await fetch(location.pathname, { cache: 'no-store' })
  return Boolean(own) && reply.ok && !(await reply.text()).includes(own!)
}

/** Loads a new release in place of the old client, if the user agrees: what was typed goes with it. */
export async function offerRelease() {
  if (!(await isOutdated().catch(() => false))) return
  const text = '商城已更新，重新打开后才能继续，未提交的内容不会保留'
  if (await confirm({ title: '提示', text, confirm: '重新打开' })) location.reload()
}
