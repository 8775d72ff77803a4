import { ref } from 'vue'
import { requireSignIn } from '@/common/session'
import { askOverPage } from '@/platform/overPage'
import { onVisit } from '@/platform/page'
import { chosenRank } from './chosenRank'
import { type EntryName, openEntry } from './entries'
import RankSheet from './RankSheet.vue'
import type { Rank } from './ranks'

export const NO_RANK = '请选择题库'

/** The chosen rank on a page that leads on from it. */
export function useRank() {
  const rank = ref(chosenRank())
  // it may have been chosen on another page
  onVisit(() => {
    rank.value = chosenRank()
  })

  async function choose() {
    if (!requireSignIn()) return
    rank.value = (await askOverPage<Rank>(RankSheet, { current: rank.value })) ?? rank.value
  }
  /** A guest signs in first; who has no rank chooses one. */
  function open(entry: EntryName) {
    if (rank.value && requireSignIn()) void openEntry(entry, rank.value)
    else if (!rank.value) void choose()
  }
  return { rank, choose, open }
}
