/** What the answering screen leaves in plain storage when a run ends; a value never written is an empty text. */
export interface Visit {
  /** In milliseconds, as `endTime` */
  startTime: number | ''
  endTime: number | ''
  /** How many answers were given */
  currentIndex: number | ''
  errorNum: number | ''
}

function clock(seconds: number): string {
  const parts = [(seconds % 86_400) / 3600, (seconds % 3600) / 60, seconds % 60]
  return parts.map((part) => String(Math.floor(part)).padStart(2, '0')).join(':')
}

/** The figures of one run, and how far the bank is done with it. Percentages are whole. */
export function runSummary(
  { startTime, endTime, currentIndex, errorNum }: Visit,
  bank: { qnum: number; done: number },
) {
  const answered = Number(currentIndex)
  const right = Math.max(0, answered - Number(errorNum))
  // rounded up, but only a run without a mistake is perfect
  const accuracy = Math.min(Math.ceil((right * 100) / answered), right < answered ? 99 : 100)
  return {
    time: clock(startTime && endTime ? Math.max(0, endTime - startTime) / 1000 : 0),
    accuracy: answered ? accuracy : 0,
    remaining: Math.max(0, bank.qnum - bank.done),
    progress: bank.qnum ? Math.min(100, Math.floor((bank.done * 100) / bank.qnum)) : 0,
  }
}
