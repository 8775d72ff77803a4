/** Seconds as hours, minutes and seconds: "01:02:05". What is no time at all reads as zero. */
export function clockText(seconds: unknown): string {
  const whole = Math.max(0, Math.floor(Number(seconds))) || 0
  return [whole / 3600, (whole / 60) % 60, whole % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')
}
