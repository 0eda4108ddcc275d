import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { keyListeners } from '../../src/shell/key-listeners'
import { pickFiles } from '../../src/shell/pick-files'
import { usePullDown } from '../../src/shell/use-pull-down'

beforeEach(() => document.body.insertAdjacentHTML('beforeend', '<div class="phone"></div>'))
afterEach(() => {
  vi.unstubAllGlobals()
  document.querySelector('.phone')!.remove()
})

it.each([
  ['straight down', [[0, 150]], true],
  [
    'down, after a pixel to the side',
    [
      [1, 0],
      [1, 150],
    ],
    true,
  ],
  [
    'to the side first',
    [
      [12, 3],
      [12, 150],
    ],
    false,
  ],
  [
    'up first',
    [
      [0, -12],
      [0, 150],
    ],
    false,
  ],
  ['a little', [[0, 60]], false],
] as const)('refreshes a page that is pulled %s: %s', async (_, moves, refreshes) => {
  const refresh = vi.fn(async () => {})
  const { listeners } = usePullDown(() => document.body, refresh)
  // Some phones reuse one `Touch` object for the whole gesture.
  const finger = { clientX: 100, clientY: 100 }
  const touch = { touches: [finger], target: document.body } as unknown as TouchEvent
  listeners.touchstart(touch)
  for (const [x, y] of moves) {
    Object.assign(finger, { clientX: 100 + x, clientY: 100 + y })
    listeners.touchmove(touch)
  }
  await listeners.touchend()
  expect(refresh).toHaveBeenCalledTimes(Number(refreshes))
})

it('chooses no file in an older browser that sends no `cancel`, and goes on with the next touch', async () => {
  vi.stubGlobal('Array', new Proxy(Array, { has: (array, name) => name !== 'fromAsync' && name in array }))
  vi.useFakeTimers()
  const picked = pickFiles('image/*')
  vi.runAllTimers()
  vi.useRealTimers()
  document.querySelector('.phone')!.dispatchEvent(new Event('pointerdown'))
  expect(await picked).toEqual([])
})

it('types the keys that two thumbs touch, in their order, and none that a finger or the phone takes back', () => {
  let typed = ''
  const [one, two] = [keyListeners(() => (typed += '1')), keyListeners(() => (typed += '2'))]
  const touch = (fingers: number) => ({ touches: Array(fingers), preventDefault: () => {} }) as unknown as TouchEvent
  one.onTouchstart(touch(1))
  // The first thumb rests while the second one types two digits.
  for (const digit of ['12', '122']) {
    two.onTouchstart(touch(2))
    two.onTouchend(touch(1))
    expect(typed).toBe(digit)
  }
  one.onTouchend(touch(0))
  expect(typed).toBe('122')

  one.onTouchstart(touch(1))
  two.onTouchstart(touch(2))
  two.onTouchcancel()
  one.onTouchend(touch(0))
  expect(typed).toBe('122')

  for (const [clientY, digits] of [
    [10, '12212'],
    [150, '122122'],
  ] as const) {
    one.onTouchstart(touch(1))
    two.onTouchstart(touch(2))
    const finger = { clientX: 0, clientY }
    one.onTouchmove({ currentTarget: document.body, targetTouches: [finger] } as unknown as TouchEvent)
    one.onTouchend(touch(1))
    two.onTouchend(touch(0))
    expect(typed).toBe(digits)
  }
})
