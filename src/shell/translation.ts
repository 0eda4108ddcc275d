/*
 * Browsers that translate a page put elements of their own in the place of its texts. Vue goes on writing into the
 * texts it made, which are out of the page by then: a sum would stay what it was. So a text takes its place again as
 * soon as Vue touches it, and the browser translates it anew.
 */
const ASKED = ['nodeValue', 'parentNode', 'nextSibling'] as const

function comeBack(text: Text, standIn: Element) {
  for (const key of ASKED) Reflect.deleteProperty(text, key)
  if (!text.isConnected) standIn.replaceWith(text)
}

function noteReplaced(text: Text, standIn: Element) {
  for (const key of ASKED)
    Object.defineProperty(text, key, {
      configurable: true,
      get() {
        comeBack(text, standIn)
        return text[key]
      },
      set(value: string) {
        comeBack(text, standIn)
        text.nodeValue = value
      },
    })
}

new MutationObserver(records => {
  for (const { removedNodes, addedNodes, previousSibling, nextSibling } of records)
    for (const text of removedNodes) {
      const standIn = [...addedNodes, previousSibling, nextSibling].find(node => node?.nodeName === 'FONT')
      if (text instanceof Text && !text.isConnected && standIn) noteReplaced(text, standIn as Element)
    }
}).observe(document.querySelector('.phone')!, { childList: true, subtree: true })
