/* What older browsers lack. Others don't load this file; `lib` in tsconfig.json allows nothing newer. */

AbortSignal.timeout ??= ms => {
  const end = new AbortController()
  setTimeout(() => end.abort(), ms)
  return end.signal
}

type Test = (one: unknown, at: number, all: unknown[]) => unknown

const ofLists: Record<string, (this: unknown[], ...given: never[]) => unknown> = {
  at(at: number) {
    return this[at < 0 ? this.length + at : at]
  },
  findLastIndex(test: Test) {
    let at = this.length
    while (at-- && !test(this[at], at, this));
    return at
  },
  findLast(test: Test) {
    return this[this.findLastIndex(test)]
  },
  toReversed() {
    return [...this].reverse()
  },
  toSorted(compare?: (one: unknown, other: unknown) => number) {
    return [...this].sort(compare)
  },
  toSpliced(...change: [number, number, ...unknown[]]) {
    const changed = [...this]
    changed.splice(...change)
    return changed
  },
  with(at: number, one: unknown) {
    return Object.assign([...this], { [at < 0 ? this.length + at : at]: one })
  },
}

/** Not enumerable, like the browser's own methods. */
function add(to: object, methods: object) {
  for (const [name, value] of Object.entries(methods))
    if (!(name in to)) Object.defineProperty(to, name, { value, writable: true, configurable: true })
}
add(Array.prototype, ofLists)
add(String.prototype, { at: ofLists.at })
add(Object, { hasOwn: (of: object, key: string) => Object.prototype.hasOwnProperty.call(of, key) })
