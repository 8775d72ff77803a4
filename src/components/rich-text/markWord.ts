/** Colours a word wherever a text holds it: literally, and never inside the markup. */
export function markWord(html: string, word: string): string {
  if (!word) return html
  // what stands in a template neither runs nor loads
  const template = document.createElement('template')
  template.innerHTML = html
  const walker = document.createTreeWalker(template.content, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  for (const text of texts) {
    const pieces = text.data.split(word)
    if (pieces.length < 2) continue
    const marks = pieces.slice(1).flatMap((piece) => {
      const mark = document.createElement('span')
      mark.style.color = '#01a2fd'
      mark.textContent = word
      return [mark, piece]
    })
    text.replaceWith(pieces[0] ?? '', ...marks)
  }
  return template.innerHTML
}
