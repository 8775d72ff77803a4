/** One question as the back end sends it: its answers are the fields `option1`, `option2` and so on. */
export interface Problem {
  id: number
  title: string
  [option: `option${number}`]: string | null | undefined
}

export interface Answer {
  problemId: number
  option: number
}

export interface Question {
  id: number
  title: string
  /** Only those that the question has, with their numbers */
  answers: { name: string; index: number }[]
}

export function questionOf({ id, title, ...fields }: Problem): Question {
  const answers = Object.entries(fields).flatMap(([field, name]) => {
    const [, index] = /^option(\d+)$/.exec(field) ?? []
    return index && name ? [{ name: String(name), index: Number(index) }] : []
  })
  return { id, title, answers }
}
