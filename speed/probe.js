// Runs in every measured page before its own scripts. "Painted" means that the test held in a frame which was drawn.
window.bench = (() => {
  // A page that slides in can't be tapped yet: what is measured is the work, not the show.
  const still = new CSSStyleSheet()
  still.replaceSync('.page-frame { animation: none !important }')
  document.adoptedStyleSheets = [still]

  let tapped = 0
  addEventListener('touchend', event => (tapped = event.timeStamp), { capture: true, passive: true })

  const middle = element => {
    // Asked where it stands, a page that isn't drawn would be laid out for the answer alone.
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
    /** From the navigation's start until `count` cards stand, and the compressed kB of document, script and CSS so far. */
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
    /** Starts waiting for something new in front; `done` counts from the last tap. */
    expectNew(selector) {
      const old = inFront(selector)
      bench.done = painted(() => inFront(selector) && inFront(selector) !== old).then(ms => ms - tapped)
    },
    remember(selector) {
      const card = inFront(selector)
      bench.place = { card, top: card.getBoundingClientRect().top }
    },
    /** Goes back; ends when the card that was in front stands where it stood. */
    goBack() {
      const began = performance.now()
      const { card, top } = bench.place
      history.back()
      return painted(() => middle(card) && Math.abs(card.getBoundingClientRect().top - top) < 3).then(ms => ms - began)
    },
  }
  return bench
})()
