/** How the rows of a downloaded bank are found and put together again. */

/** One question, with all the fields that the back end sent. */
// biome-ignore lint/suspicious/noExplicitAny: described where questions are read
export type QuestionRecord = { id: number; type: number; title: string } & Record<string, any>

export interface QuestionBankData {
  /** Questions by the id of their bank; a two-part bank has two */
  results: Record<string, QuestionRecord[]>
  // biome-ignore lint/suspicious/noExplicitAny: described where the extra part is read
  extra_data: Record<string, any>
}

type Id = number | string

export interface BankIds {
  contentsId: Id
  /** The other half of a two-part bank, or empty */
  otherId: Id
  relations: Id[]
}

/** The keys under which the rows of a bank were written. */
export function bankKeys({ contentsId, otherId, relations }: Partial<BankIds>) {
  const own = String(contentsId ?? '').trim()
  const second = Array.isArray(relations) && relations.length === 2 ? String(relations[1]).trim() : ''
  const other = String(otherId ?? '').trim() || second
  return {
    extraKey: `${own}${second}_extra_data`,
    parts: other
      ? [
          { id: own, key: `${own}${other}A` },
          { id: other, key: `${own}${other}B` },
        ]
      : [{ id: own, key: own }],
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** The questions of all slices in order. A damaged slice is left out, the others still count. */
export function joinQuestions(slices: string[]): QuestionRecord[] {
  return slices.map(parse).filter(Array.isArray).flat()
}

export function joinContents(pieces: string[]): Record<string, unknown> {
  return (parse(pieces.join('')) as Record<string, unknown> | undefined) ?? {}
}
