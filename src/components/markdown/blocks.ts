/** Cuts a Markdown text that is still growing into its blocks, so that only the last one is drawn again. */
export function blocksOf(typed: string): string[] {
  // without half a mark at its end, and with a bold passage closed that is still being typed
  const whole = typed.replace(/[\s*]+$/, '')
  const closed = whole.split('**').length % 2 ? whole : `${whole}**`
  const blocks: string[] = []
  let inCode = false
  for (const piece of closed.split(/\n{2,}(?!\s)/)) {
    // a blank line in a piece of code ends nothing
    if (inCode) blocks.push(`${blocks.pop()}\n\n${piece}`)
    else blocks.push(piece)
    if (piece.split('```').length % 2 === 0) inCode = !inCode
  }
  return blocks
}
