import { now } from '../clock.ts'

/** A set of member ids with the times of joining and leaving. */
export class Crowd {
  private readonly joined: Map<number, number>
  private readonly left = new Map<number, number>()

  constructor(ids: number[] = [], time = now()) {
    this.joined = new Map(ids.map(id => [id, time]))
  }

  get size() {
    return this.joined.size
  }
  get ids() {
    return [...this.joined.keys()]
  }
  has(id: number) {
    return this.joined.has(id)
  }
  add(id: number) {
    if (!this.has(id)) this.joined.set(id, now())
  }
  delete(id: number) {
    const wasIn = this.joined.delete(id)
    if (wasIn) this.left.set(id, now())
    return wasIn
  }
  /** The times at which the present members joined. */
  get arrivals() {
    return [...this.joined.values()]
  }
  /** How many have left since a time and haven't come back. */
  lostSince(start: number) {
    return [...this.left].filter(([id, time]) => time >= start && !this.has(id)).length
  }
}
