/**
 * For what must not overtake each other on a slow line: `const inTurn = turns()`, then `inTurn(() => save(name))`. Each
 * begins once the one before is over, whatever came of that.
 */
export function turns() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(work: () => Promise<Result>): Promise<Result> => {
    const turn = last.then(work, work)
    last = turn
    return turn
  }
}
