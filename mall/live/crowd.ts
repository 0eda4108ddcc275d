import { now } from '../clock.ts'

/** A set of member ids with the times of joining and leaving. */
export class Crowd {
  private readonly came: Map<number, number>
  private readonly left = new Map<number, number>()

  constructor(ids: number[] = [], at = now()) {
    this.came = new Map(ids.map(id => [id, at]))
  }

  get size() {
    return this.came.size
  }
  get ids() {
    return [...this.came.keys()]
  }
  has(id: number) {
    return this.came.has(id)
  }
  add(id: number) {
    if (!this.has(id)) this.came.set(id, now())
  }
  delete(id: number) {
    const was = this.came.delete(id)
    if (was) this.left.set(id, now())
    return was
  }
  /** The times at which the present members joined. */
  get arrivals() {
    return [...this.came.values()]
  }
  lostSince(at: number) {
    return [...this.left].filter(([id, time]) => time >= at && !this.has(id)).length
  }
}
