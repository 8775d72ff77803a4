/** Seconds as minutes and seconds: 125.7 gives "02.05". */
export function minutesText(seconds: unknown): string {
  // Put as a negation so that NaN also gives '00:00'; `seconds < 0` would let it through.
  if (typeof seconds !== 'number' || !(seconds >= 0)) return '00:00'
  const two = (value: number) => String(Math.floor(value)).padStart(2, '0')
  return `${two(seconds / 60)}.${two(seconds % 60)}`
}

export const orderings = [
  { value: '-total_points', text: '成绩由高到低' },
  { value: 'total_points', text: '成绩由低到高' },
  { value: '-end_date', text: '最新交卷时间' },
]
