import { confirm } from './feedback'

/** Whether a newer release has replaced this client on the server: its pages can't be loaded any more. */
async function isOutdated() {
  const own = document.querySelector('script[type=module]')?.getAttribute('src')
  const reply = await fetch(location.pathname, { cache: 'no-store' })
  return Boolean(own) && reply.ok && !(await reply.text()).includes(own!)
}

/** Offers to load the newer release, if there is one. The user decides: what was typed is lost. */
export async function offerNewerRelease() {
  if (!(await isOutdated().catch(() => false))) return
  const text = '商城已更新，重新打开后才能继续，未提交的内容不会保留'
  if (await confirm({ title: '提示', text, confirm: '重新打开' })) location.reload()
}
