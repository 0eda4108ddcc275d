/*
 * With large text switched on, browsers inside other apps enlarge the root's font size. All lengths depend on it, and
 * the client would become wider than the screen. So the root gets its normal size, and `--larger` enlarges texts alone.
 */
const root = document.documentElement
// The normal size is the one in style.css.
const enlarged = parseFloat(getComputedStyle(root).fontSize) / (Math.min(innerWidth, 430) / 7.5)

// No more than the pages have room for.
if (enlarged > 1.01) root.style.setProperty('--larger', `${Math.min(enlarged, 1.3)}`)

// While the dev server's styles are missing, the ratio is far smaller.
if (enlarged > 0.6 && Math.abs(enlarged - 1) > 0.01) root.style.fontSize = `calc(min(100vw, 430px) / 7.5 / ${enlarged})`
