import { ref } from 'vue'
import { attempt, Refusal } from '@/common/ajax'
import { isCompany, requireSignIn } from '@/common/session'
import { useSubmitOnce } from '@/common/submitOnce'
import { useRecord } from '@/components/list-state/useRecord'
import { onVisit } from '@/platform/page'
import { followCompany, getCompany } from './api'

/** Asks crew members who haven't signed in to do so, and tells companies that it isn't for them. */
export async function requireCrew(): Promise<boolean> {
  if (!requireSignIn()) return false
  if (await isCompany()) throw new Refusal('企业用户暂不支持该功能')
  return true
}

/** A company, and whether the user follows it. */
export function useCompany(id: () => string | number) {
  const company = useRecord(getCompany, { of: id, none: '该企业不存在' })
  const canFollow = ref(true)
  const askKind = async () => {
    canFollow.value = !(await isCompany())
  }
  // the user may have signed in
  onVisit(askKind)

  const { busy, submit: toggleFollow } = useSubmitOnce(async () => {
    if (!company.record || !(await requireCrew())) return false
    const isCollect = company.record.isCollect ? 0 : 1
    if (await attempt(followCompany(id(), isCollect))) company.patch({ isCollect })
    return false
  })
  return { company, canFollow, busy, toggleFollow }
}
