let count = 0
let actions = 0
let isReading = false

/** Grows whenever something may have changed at the mall: what a page shows from before is asked for again. */
export const changeCount = () => count
export const noteChange = () => void count++

/** Runs what a tap does. Whatever is sent meanwhile may change something, unless it is only read. */
export async function acting(run: () => unknown) {
  actions++
  try {
    await run()
  } finally {
    actions--
  }
}

export function reading<Answer>(ask: () => Answer): Answer {
  const before = isReading
  isReading = true
  try {
    return ask()
  } finally {
    isReading = before
  }
}

/** Whether a request that goes out now may change something. */
export const mayChange = () => actions > 0 && !isReading
