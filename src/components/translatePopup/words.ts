interface WordToken {
  text: string
  /** Can be tapped for its meaning */
  isWord: boolean
}

/** Cuts a text into English words and whatever stands between them: joined again, the tokens are the text. */
export function wordTokens(text: string): WordToken[] {
  // underscores hold together too: a gap to be filled in is one token, and no word
  const pieces = text.match(/[\w-]+|\s+|[^\w\s-]/gu) ?? []
  return pieces.map((piece) => ({ text: piece, isWord: /^[A-Za-z\d-]+$/.test(piece) }))
}

/** A run of dashes looks like a word, but has no meaning to look up. */
export const hasMeaning = (word: string): boolean => /[\w\s]/.test(word)
