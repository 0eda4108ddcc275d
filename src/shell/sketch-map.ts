import { DomUtil, divIcon, GridLayer, map as createMap, marker, type Coords, type LatLngTuple } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { furtherIcons } from './further-icons'

/** The side of one tile of the map, in pixels. */
const TILE = 256
/** The zoom level at which the lengths below are pixels. */
const BASE = 15
/** How far the town is rotated, in radians. */
const TILT = -0.2
const [COS, SIN] = [Math.cos(TILT), Math.sin(TILT)]
/** The size of a block. */
const [WIDE, HIGH] = [150, 120]

/** A number between 0 and 1, always the same for the same block. The factors only have to be large and uneven. */
const chance = (column: number, row: number) => {
  const value = Math.sin(column * 127.1 + row * 311.7) * 43758.5453
  return value - Math.floor(value)
}

/** Draws one tile of an invented town: blocks, houses, parks and streets, always the same at the same place. */
function drawTile(pen: CanvasRenderingContext2D, { x, y, z }: Coords) {
  const scale = 2 ** (z - BASE)
  const side = TILE / scale
  pen.fillStyle = '#f3f1ec'
  pen.fillRect(0, 0, TILE, TILE)
  pen.scale(scale, scale)
  pen.rotate(TILT)
  // The town is rotated. Canvases are exact for small numbers only, so the tile's corner is the origin.
  const left = x * side * COS + y * side * SIN
  const top = y * side * COS - x * side * SIN
  // What the tile covers of the town, from and to.
  const rangeX = [left + Math.min(0, side * SIN), left + side * (COS + Math.max(0, SIN))] as const
  const rangeY = [top + Math.min(0, -side * SIN), top + side * (COS + Math.max(0, -SIN))] as const
  const streetX = (column: number) => column * WIDE + chance(column, 0.5) * 50 - left
  const streetY = (row: number) => row * HIGH + chance(0.5, row) * 40 - top

  const each = (run: (column: number, row: number) => void) => {
    for (let column = Math.floor(rangeX[0] / WIDE) - 1; column <= rangeX[1] / WIDE; column++)
      for (let row = Math.floor(rangeY[0] / HIGH) - 1; row <= rangeY[1] / HIGH; row++) run(column, row)
  }

  each((column, row) => {
    const [x0, y0, x1, y1] = [streetX(column), streetY(row), streetX(column + 1), streetY(row + 1)]
    const kind = chance(column, row)
    // One block in four is a park, and some of these are lakes.
    if (kind < 0.24) {
      pen.fillStyle = kind < 0.05 ? '#c3dff0' : '#d3e8c8'
      pen.fillRect(x0, y0, x1 - x0, y1 - y0)
      return
    }
    pen.fillStyle = '#e6e2d9'
    const houses = 2 + Math.floor(kind * 3)
    const width = (x1 - x0 - 24) / houses
    for (let house = 0; house < houses; house++)
      for (const half of [0, 1]) {
        const depth = (y1 - y0 - 32) / 2
        const shrink = chance(column * 7 + house, row * 5 + half) * 14
        pen.fillRect(x0 + 14 + house * width, y0 + 13 + half * (depth + 8), width - 7 - shrink / 2, depth - shrink)
      }
  })

  const street = (...ends: [number, number][]) => {
    pen.beginPath()
    ends.forEach(end => pen.lineTo(...end))
    pen.stroke()
  }
  pen.lineCap = 'square'
  // Edges first, or they would show at crossings.
  for (const [isMain, colour, width] of [
    [false, '#fff', 8],
    [true, '#efd08f', 17],
    [true, '#fdebbf', 13],
  ] as const) {
    pen.strokeStyle = colour
    pen.lineWidth = width
    each((column, row) => {
      const [x0, y0] = [streetX(column), streetY(row)]
      // Every fifth street down and every fourth across is a main one.
      if ((column % 5 === 0) === isMain) street([x0, y0], [x0, streetY(row + 1)])
      if ((row % 4 === 0) === isMain) street([x0, y0], [streetX(column + 1), y0])
    })
  }
}

class Sketch extends GridLayer {
  override createTile(coords: Coords) {
    const canvas = DomUtil.create('canvas', 'leaflet-tile')
    // Twice as fine, for the screens of phones.
    canvas.width = canvas.height = TILE * 2
    const pen = canvas.getContext('2d')
    pen?.scale(2, 2)
    if (pen) drawTile(pen, coords)
    return canvas
  }
}

const pin = `<svg viewBox="0 0 24 24"><path d="${furtherIcons.place}" fill-rule="evenodd"/></svg>`

/** Draws a map with one marker. With `moved`, the marker stays in the middle, and each move reports its position. */
export function drawMap(
  element: HTMLElement,
  middle: LatLngTuple,
  moved?: (latitude: number, longitude: number) => void,
) {
  const map = createMap(element, {
    center: middle,
    zoom: 15,
    minZoom: 13,
    maxZoom: 18,
    attributionControl: false,
    zoomControl: false,
    // A finger on a map in a page scrolls the page.
    dragging: !element.closest('.scroller'),
  })
  map.addLayer(new Sketch())
  const icon = divIcon({ html: pin, className: 'map-pin', iconSize: [40, 40], iconAnchor: [20, 37] })
  const place = marker(middle, { icon, interactive: false, keyboard: false }).addTo(map)
  if (moved) {
    map.on('move', () => {
      const { lat, lng } = map.getCenter()
      place.setLatLng([lat, lng])
      moved(lat, lng)
    })
    map.on('click', ({ latlng }) => map.panTo(latlng))
  }
  const sizes = new ResizeObserver(() => map.invalidateSize())
  sizes.observe(element)
  return {
    show(latitude: number, longitude: number) {
      place.setLatLng([latitude, longitude])
      // Gliding there, the map would report the places on its way.
      if (!map.getCenter().equals([latitude, longitude], 1e-7)) map.panTo([latitude, longitude], { animate: false })
    },
    remove() {
      sizes.disconnect()
      map.remove()
    },
  }
}
