/** The files of the client that are here, or on their way; what it began with is. */
const files: Record<string, unknown> = { [import.meta.url]: true }
document.querySelectorAll('link').forEach(({ href }) => (files[href] = true))

const link = (rel: string, href: string) =>
  new Promise((resolve, reject) => {
    const it = Object.assign(document.createElement('link'), { rel, as: 'script', crossOrigin: '', href })
    it.onload = resolve
    it.onerror = reject
    document.head.append(it)
  })

async function fetchScript(url: string) {
  const reply = await fetch(url)
  if (!reply.ok) throw new Error(url)
  await reply.text()
}

/**
 * Private tabs of iPhones would ask twice for what was fetched, and find what a link has brought. Once that is lost, they
 * say so again, even after a reload, until it is fetched. Other browsers never forget it.
 */
const preload = (url: string) =>
  navigator.vendor.startsWith('Apple') ? link('preload', url).catch(() => fetchScript(url)) : fetchScript(url)

async function fetchFile(url: string) {
  try {
    await (files[url] ??= url.endsWith('.css') ? link('stylesheet', url) : preload(url))
  } catch (error) {
    delete files[url]
    throw error
  }
}

/**
 * Stands around each `import()` of the built client, in place of the bundler's own. Most browsers never ask again for a
 * script that was lost to an import: it begins when all files are here. A first `then` belongs to `load`: only `catch`
 * hears of a lost file.
 */
export const __vitePreload = <Module>(load: () => Promise<Module>, names: string[] = [], from?: string) =>
  Promise.all(names.map(name => fetchFile(new URL(name, from).href))).then(load)
