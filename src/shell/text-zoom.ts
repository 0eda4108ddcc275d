/*
 * For those who want large text, the browsers inside other apps enlarge the root's as well. Every length hangs on it:
 * the client would grow out of the screen.
 */
const root = document.documentElement
const enlarged = parseFloat(getComputedStyle(root).fontSize) / (Math.min(innerWidth, 430) / 7.5)

// The texts alone follow the wish, as far as the pages have room.
if (enlarged > 1.01) root.style.setProperty('--larger', `${Math.min(enlarged, 1.3)}`)

// While the dev server's styles are not there yet, it is far less.
if (enlarged > 0.6 && Math.abs(enlarged - 1) > 0.01) root.style.fontSize = `calc(min(100vw, 430px) / 7.5 / ${enlarged})`
