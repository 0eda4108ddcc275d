/** A drop earring on a ground of its own: samples need no picture that a mall would have to keep. */
export function samplePicture(nth: number, caption = '') {
  const hue = (nth * 47) % 360
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400"><path fill="hsl(${hue} 45% 92%)" d="M0 0h400v400H0z"/><g fill="none" stroke="#b8862f" stroke-width="6"><path d="M158 92c0-36 36-44 36-8v38"/></g><path d="M194 122c52 70 66 96 66 126a66 66 0 0 1-132 0c0-30 14-56 66-126Z" fill="hsl(${hue} 55% 62%)"/><path d="M164 236c0-14 6-26 16-42" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round"/><text x="200" y="372" font-size="26" text-anchor="middle" fill="hsl(${hue} 30% 34%)" font-family="sans-serif">${caption}</text></svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}
