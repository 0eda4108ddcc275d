/* What the browsers inside other apps, which are some years behind, don't have yet. */

AbortSignal.timeout ??= ms => {
  const end = new AbortController()
  setTimeout(() => end.abort(), ms)
  return end.signal
}

/** Added as the browser's own would be: no loop over a list or an object meets them. */
function add(to: object, methods: Record<string, (this: never, ...given: never[]) => unknown>) {
  for (const name in methods) if (!(name in to)) Object.defineProperty(to, name, { value: methods[name] })
}

type Test = (one: unknown, at: number, all: unknown[]) => unknown

function findLastIndex(this: unknown[], test: Test) {
  let at = this.length
  while (at-- && !test(this[at], at, this));
  return at
}

add(Array.prototype, {
  findLastIndex,
  findLast(this: unknown[], test: Test) {
    return this[findLastIndex.call(this, test)]
  },
  at(this: unknown[], at: number) {
    return this[at < 0 ? this.length + at : at]
  },
})
add(Object, { hasOwn: (of: object, key: string) => Object.prototype.hasOwnProperty.call(of, key) })
