const shade = (id: string, from: string, to: string) =>
  `<linearGradient id="${id}" x2=".6" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

/** Draws an earring for the samples, so that malls need no pictures for them. */
export function samplePicture(nth: number, caption = '') {
  const hue = (nth * 47) % 360
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400">
    ${shade('ground', `hsl(${hue} 40% 96%)`, `hsl(${hue} 34% 87%)`)}
    ${shade('gold', '#f0d08a', '#a87422')}
    ${shade('stone', `hsl(${hue} 62% 76%)`, `hsl(${hue} 48% 40%)`)}
    <radialGradient id="shadow"><stop stop-opacity=".2"/><stop offset="1" stop-opacity="0"/></radialGradient>
    <path fill="url(#ground)" d="M0 0h400v400H0z"/>
    <ellipse cx="212" cy="338" rx="86" ry="14" fill="url(#shadow)"/>
    <path d="M166 92c0-40 38-44 38-6v38" fill="none" stroke="url(#gold)" stroke-width="6" stroke-linecap="round"/>
    <circle cx="204" cy="128" r="9" fill="url(#gold)"/>
    <path d="M204 134c50 66 66 94 66 124a66 66 0 0 1-132 0c0-30 16-58 66-124Z" fill="url(#stone)" stroke="url(#gold)" stroke-width="5"/>
    <path d="M166 262c-2-18 6-36 18-54" fill="none" stroke="#fffc" stroke-width="8" stroke-linecap="round"/>
    <text x="200" y="380" font-size="22" text-anchor="middle" fill="hsl(${hue} 30% 34%)" font-family="sans-serif">${caption}</text>
  </svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}
