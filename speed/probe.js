// Runs in every measured page before its own scripts. "Painted" means that a test was true in a frame that has been drawn.
window.bench = (() => {
  // Without the animation of new pages, which take no taps while it runs.
  const still = new CSSStyleSheet()
  still.replaceSync('.page-frame { animation: none !important }')
  document.adoptedStyleSheets = [still]

  let tapped = 0
  addEventListener('touchend', event => (tapped = event.timeStamp), { capture: true, passive: true })

  const middle = element => {
    // Asking for its position would lay out a page that isn't drawn.
    if (!element.checkVisibility()) return undefined
    const { left, top, right, bottom } = element.getBoundingClientRect()
    const shown = {
      left: Math.max(left, 0),
      top: Math.max(top, 0),
      right: Math.min(right, innerWidth),
      bottom: Math.min(bottom, innerHeight),
    }
    if (shown.right - shown.left < 2 || shown.bottom - shown.top < 2) return undefined
    const at = { x: (shown.left + shown.right) / 2, y: (shown.top + shown.bottom) / 2, top }
    return element.contains(document.elementFromPoint(at.x, at.y)) ? at : undefined
  }
  const inFront = selector => [...document.querySelectorAll(selector)].find(middle)

  const painted = test =>
    new Promise((done, fail) => {
      const end = performance.now() + 15_000
      requestAnimationFrame(function look() {
        if (test()) {
          const { port1, port2 } = new MessageChannel()
          port1.onmessage = () => done(performance.now())
          port2.postMessage(0)
        } else if (performance.now() > end) fail(new Error(`not painted in time: ${test}`))
        else requestAnimationFrame(look)
      })
    })

  const bench = {
    /** The time from the start until `count` cards are painted, and the compressed kB of document, script and CSS so far. */
    async cards(selector, count) {
      const ms = await painted(() => document.querySelectorAll(selector).length >= count && inFront(selector))
      const files = [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')]
      const own = files.filter(file => file.entryType === 'navigation' || /\.(js|css)(\?|$)/.test(file.name))
      return { ms, kB: own.reduce((sum, file) => sum + file.encodedBodySize, 0) / 1024 }
    },
    where(selector) {
      if (!inFront(selector))
        [...document.querySelectorAll(selector)].findLast(e => e.checkVisibility())?.scrollIntoView({ block: 'center' })
      return middle(inFront(selector))
    },
    /** Waits for a new element in front; `done` is the time since the last tap. */
    expectNew(selector) {
      const old = inFront(selector)
      bench.done = painted(() => inFront(selector) && inFront(selector) !== old).then(ms => ms - tapped)
    },
    remember(selector) {
      const card = inFront(selector)
      bench.place = { card, top: card.getBoundingClientRect().top }
    },
    /** Goes back; ends when the remembered card is in its old place. */
    goBack() {
      const began = performance.now()
      const { card, top } = bench.place
      history.back()
      return painted(() => middle(card) && Math.abs(card.getBoundingClientRect().top - top) < 3).then(ms => ms - began)
    },
  }
  return bench
})()
