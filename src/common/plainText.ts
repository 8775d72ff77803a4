/** What an HTML text says: without marks, its line breaks as blanks. */
export function plainText(html: string): string {
  const spaced = html.replace(/<(br|\/p|\/div|\/li)\b[^>]*>/gi, ' $&')
  const text = new DOMParser().parseFromString(spaced, 'text/html').body.textContent ?? ''
  return text.replace(/\s+/g, ' ').trim()
}
