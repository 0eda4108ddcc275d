/** The client's files that are loaded or on their way, beginning with those of the first page. */
const files: Record<string, unknown> = { [import.meta.url]: true }
document.querySelectorAll('link').forEach(({ href }) => (files[href] = true))

const link = (rel: string, href: string) =>
  new Promise((resolve, reject) => {
    const element = Object.assign(document.createElement('link'), { rel, as: 'script', crossOrigin: '', href })
    element.onload = resolve
    element.onerror = reject
    document.head.append(element)
  })

async function fetchScript(url: string) {
  const reply = await fetch(url)
  if (!reply.ok) throw new Error(url)
  await reply.text()
}

/**
 * Puts a script into the browser's cache. Private tabs of iPhones find it there only if a `link` has loaded it. If that
 * fails once, they repeat the failure, even after a reload, until `fetch` has brought the file. Other browsers repeat a
 * `link`'s failure for good, so they use `fetch` alone.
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
 * Wraps each `import()` of the built client, in place of the bundler's own function. Most browsers never ask again for
 * a script that an `import()` has failed to load, so `load` runs only once all its files are here. If one can't be
 * fetched, `import(…).catch(…)` gets the error. The second function of `import(…).then(…, …)` doesn't: the build makes
 * that `then` a part of `load`.
 */
export const __vitePreload = <Module>(load: () => Promise<Module>, names: string[] = [], from?: string) =>
  Promise.all(names.map(name => fetchFile(new URL(name, from).href))).then(load)
