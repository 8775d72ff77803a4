/** A crew member's credit profile: each part comes by itself, and keeps what it had when it can't be read anew. */
import { reactive } from 'vue'
import { attempt } from '@/common/ajax'
import { parseList } from '@/common/json'
import { readList } from '@/common/listReply'
import { askIsCompany } from '@/common/session'
import { useRecord } from '@/components/list-state/useRecord'
import type { Certremind, Qualification } from '@/features/resume'
import { onPage } from '@/platform/page'
import * as api from './api'

export function useCrewProfile(userId: string, resumeId: string) {
  const parts = reactive({
    /** Typed records, and the photos of all the others in one sequence */
    service: [] as (Qualification & { shipBelong?: string })[],
    pictures: [] as string[],
    certificates: [] as Certremind[],
    company: false,
  })

  const head = useRecord(
    async (of) => {
      const [headers, summaries] = await Promise.all([api.getCrewHeader(of), api.getCrewSummary(of)])
      return { data: { headers: readList(headers).rows, summaries: readList(summaries).rows } }
    },
    { of: resumeId, none: '该简历不存在' },
  )

  async function loadService() {
    const records = (await attempt(api.getCrewService(userId)))?.data
    if (!records) return
    parts.service = records.filter(({ aboardDate }) => aboardDate)
    parts.pictures = records.flatMap(({ seamanBook }) => parseList<string>(seamanBook))
  }
  async function loadCertificates() {
    parts.certificates = (await attempt(api.getCrewCertificates(userId)))?.data ?? parts.certificates
  }
  async function loadCompany() {
    parts.company = (await askIsCompany().catch((error) => console.error(error))) === true
  }

  onPage('show', () => {
    if (!resumeId) return
    loadService()
    loadCertificates()
    loadCompany()
  })
  return { head, parts }
}
