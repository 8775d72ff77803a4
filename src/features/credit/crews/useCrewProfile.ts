/** A crew member's credit profile: each part comes by itself, and keeps what it had when it can't be read anew. */
import { reactive, ref } from 'vue'
import { attempt } from '@/common/ajax'
import { parseList } from '@/common/json'
import { askIsCompany } from '@/common/session'
import type { Certremind, Qualification } from '@/features/resume'
import { onPage } from '@/platform/page'
import * as api from './api'
import type { CrewHeader, CrewSummary } from './types'

export function useCrewProfile(userId: string, resumeId: string) {
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  const parts = reactive({
    headers: [] as CrewHeader[],
    summaries: [] as CrewSummary[],
    /** Typed records, and the photos of all the others in one sequence */
    service: [] as (Qualification & { shipBelong?: string })[],
    pictures: [] as string[],
    certificates: [] as Certremind[],
    company: false,
  })

  async function loadHeader() {
    state.value = 'loading'
    const [header, summary] = await Promise.all([
      attempt(api.getCrewHeader(resumeId)),
      attempt(api.getCrewSummary(resumeId)),
    ])
    parts.headers = header?.results ?? []
    parts.summaries = summary?.data?.results ?? []
    state.value = header && summary ? 'ready' : 'failed'
  }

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

  void loadHeader()
  onPage('show', () => {
    loadService()
    loadCertificates()
    loadCompany()
  })
  return { state, parts, loadHeader }
}
