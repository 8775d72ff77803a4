/** Rules about English ranks: their order, and which contents each of them practises. */

export interface Rank {
  id: number
  name: string
}

/** What there is for a rank, by its place: general, examination, interview. */
export type RankContents = ({ id: number } | undefined)[]

const EXAM = 1
const INTERVIEW = 2

/** Puts one rank right behind another, when both are there. */
function putBehind(ranks: Rank[], name: string, anchor: string): Rank[] {
  const moved = ranks.find((rank) => rank.name === name)
  if (!moved || !ranks.some((rank) => rank.name === anchor)) return ranks
  return ranks.filter((rank) => rank !== moved).flatMap((rank) => (rank.name === anchor ? [rank, moved] : [rank]))
}

/** The back end's list as the users know it. */
export function inDisplayOrder([first, second, third, ...others]: Rank[]): Rank[] {
  const swapped = [first, third, second, ...others].filter((rank) => rank !== undefined)
  return putBehind(putBehind(swapped, '大管轮', '轮机长'), '三管轮', '大管轮')
}

/** Ranks whose chapters, and whose past tests, are kept under their examination contents instead of their own id. */
const chaptersByExam = ['值班水手', '值班机工']
const recordsByExam = [...chaptersByExam, '电子技工', '厨师/乘务员']
const withoutChapters = ['GMDSS']

/** The id that a purpose takes; none where the rank has nothing for it. */
export const contentFor = {
  chapters(rank: Rank, contents: RankContents) {
    if (withoutChapters.includes(rank.name)) return undefined
    return chaptersByExam.includes(rank.name) ? contents[EXAM]?.id : rank.id
  },
  records: (rank: Rank, contents: RankContents) => (recordsByExam.includes(rank.name) ? contents[EXAM]?.id : rank.id),
  interview: (_rank: Rank, contents: RankContents) => contents[INTERVIEW]?.id,
}
