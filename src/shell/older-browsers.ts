/* What older browsers lack. Others don't load this file; `lib` in tsconfig.json allows nothing newer. */

AbortSignal.timeout ??= ms => {
  const end = new AbortController()
  setTimeout(() => end.abort(), ms)
  return end.signal
}

type Test = (value: unknown, index: number, list: unknown[]) => unknown

/** For arrays; `at` is for texts, too. */
const ofLists: Record<string, (this: unknown[], ...given: never[]) => unknown> = {
  at(index: number) {
    return this[index < 0 ? this.length + index : index]
  },
  findLastIndex(test: Test) {
    let index = this.length
    while (index-- && !test(this[index], index, this));
    return index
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
  with(index: number, value: unknown) {
    return Object.assign([...this], { [index < 0 ? this.length + index : index]: value })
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
