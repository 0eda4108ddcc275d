/*
 * Browsers that translate a page replace its text nodes by elements of their own. Vue goes on writing into the old
 * nodes, which are no longer shown: a sum would never change. So a node returns to its place as soon as Vue uses it,
 * and the browser translates it again.
 */
const USED_BY_VUE = ['nodeValue', 'parentNode', 'nextSibling'] as const

function putBack(text: Text, translated: Element) {
  for (const key of USED_BY_VUE) Reflect.deleteProperty(text, key)
  if (!text.isConnected) translated.replaceWith(text)
}

function watchText(text: Text, translated: Element) {
  for (const key of USED_BY_VUE)
    Object.defineProperty(text, key, {
      configurable: true,
      get() {
        putBack(text, translated)
        return text[key]
      },
      set(value: string) {
        putBack(text, translated)
        text.nodeValue = value
      },
    })
}

new MutationObserver(records => {
  for (const { removedNodes, addedNodes, previousSibling, nextSibling } of records)
    for (const text of removedNodes) {
      const translated = [...addedNodes, previousSibling, nextSibling].find(node => node?.nodeName === 'FONT')
      if (text instanceof Text && !text.isConnected && translated) watchText(text, translated as Element)
    }
}).observe(document.querySelector('.phone')!, { childList: true, subtree: true })
