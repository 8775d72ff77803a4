import { wordTokens } from '@/components/translatePopup/words'

/** Puts each English word that an element shows into an element of its own, once, and marks the chosen one. */
export function splitWords(element: Element, chosen: string): void {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) {
    const text = walker.currentNode as Text
    if (!text.parentElement?.matches('.word')) texts.push(text)
  }
  for (const text of texts) {
    const pieces = wordTokens(text.data).map(({ text, isWord }) => {
      if (!isWord) return text
      const word = document.createElement('span')
      word.className = 'word'
      word.textContent = text
      return word
    })
    text.replaceWith(...pieces)
  }
  for (const word of element.querySelectorAll('.word')) word.classList.toggle('chosen', word.textContent === chosen)
}
