/**
 * Answers on their way to the back end: one at a time, of each question the last one, again and again until it has them.
 */
const PAUSE = 5000

export type Waiting<Saved> = Record<string, Saved>

/** `send` tells whether the answer was accepted, and fails without a network. */
export function answerQueue<Saved>(
  waiting: Waiting<Saved>,
  send: (answer: Saved) => Promise<boolean>,
  changed: (waiting: Waiting<Saved>) => void,
) {
  let round: Promise<boolean> | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopped = false

  /** False where the back end could not be reached. */
  async function sendAll(): Promise<boolean> {
    const refused = new Set<Saved>()
    for (;;) {
      const next = Object.entries(waiting).find(([, answer]) => !refused.has(answer))
      if (!next) return true
      const [question, answer] = next
      try {
        const accepted = await send(answer)
        if (!accepted) refused.add(answer)
        // another answer may have taken its place meanwhile
        else if (waiting[question] === answer) {
          delete waiting[question]
          changed(waiting)
        }
      } catch (error) {
        console.error('answer', question, error)
        return false
      }
    }
  }

  function start(): Promise<boolean> {
    clearTimeout(timer)
    round ??= sendAll().finally(() => {
      round = undefined
      if (!stopped && Object.keys(waiting).length) timer = setTimeout(start, PAUSE)
    })
    return round
  }

  return {
    add(question: number | string, answer: Saved) {
      waiting[question] = answer
      changed(waiting)
      start()
    },
    start,
    /** True once everything was sent; what was refused has been refused for good. */
    async flush(): Promise<boolean> {
      await round
      return start()
    },
    /** Nothing is begun any more; what still waits is taken up with the next queue. */
    stop() {
      stopped = true
      clearTimeout(timer)
    },
  }
}
