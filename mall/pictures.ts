/** The address of a picture in mall/pictures. */
export const picture = (name: string) => `/mall/pictures/${name}`

/** A sample video with four scenes. Each has a cover, and the video can start with any of them. */
export const sampleVideo = (name: 'clothes' | 'kitchen' | 'home' | 'outside', scene = 0) => ({
  url: `${picture(`film-${name}.mp4`)}#t=${scene * 2}`,
  cover: picture(`film-${name}-${scene}.webp`),
  video_wide: 540,
  video_long: 960,
})

/** A placeholder for pictures without a file: a coloured ground with its name. */
export function drawPicture(name: string) {
  const hue = [...name].reduce((sum, letter) => (sum * 31 + letter.codePointAt(0)!) % 360, 7)
  const caption = name
    .replace(/\.\w+$/, '')
    .replace(/[<>&"']/g, '')
    .slice(0, 16)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400"><defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="hsl(${hue} 60% 88%)"/><stop offset="1" stop-color="hsl(${(hue + 40) % 360} 55% 74%)"/></linearGradient></defs><rect width="400" height="400" fill="url(#g)"/><circle cx="200" cy="180" r="70" fill="#fff" opacity=".55"/><text x="200" y="320" font-size="26" text-anchor="middle" fill="hsl(${hue} 40% 30%)" font-family="sans-serif">${caption}</text></svg>`
}
