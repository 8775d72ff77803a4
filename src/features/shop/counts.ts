/**
 * Numbers of pieces that the user changes faster than the back end hears of it. A change shows at once; the back end
 * gets one step at a time, until it has the number on the screen.
 */
interface Count {
  /** What the back end has */
  known: number
  wanted: number
}

export function keepCounts(
  /** False, or an error, where the step has failed */
  send: (id: number, step: 1 | -1) => Promise<boolean>,
  show: (id: number, count: number) => void,
) {
  const underWay = new Map<number, Count>()

  async function settle(id: number, count: Count): Promise<void> {
    try {
      while (count.wanted !== count.known) {
        const step = count.wanted > count.known ? 1 : -1
        if (!(await send(id, step))) break
        count.known += step
      }
    } finally {
      underWay.delete(id)
      show(id, count.known)
    }
  }

  return {
    /** What the screen shows, as long as the back end has yet to follow. */
    wanted: (id: number) => underWay.get(id)?.wanted,

    /** Answers once the number has settled; nothing where an earlier change is still at it. */
    change(id: number, from: number, by: 1 | -1): Promise<void> | undefined {
      const earlier = underWay.get(id)
      const count = earlier ?? { known: from, wanted: from }
      count.wanted += by
      show(id, count.wanted)
      if (earlier) return undefined
      underWay.set(id, count)
      return settle(id, count)
    },
  }
}
