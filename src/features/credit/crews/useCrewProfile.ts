/** A crew member's credit profile: each part comes by itself, and keeps what it had when it can't be read anew. */
import { ref } from 'vue'
import { accepted } from '@/common/ajax'
import { parseList } from '@/common/json'
import { readList } from '@/common/listReply'
import { isCompany } from '@/common/session'
import { together, useRecord } from '@/components/list-state/useRecord'
import { onVisit } from '@/platform/page'
import * as api from './api'

export function useCrewProfile(userId: string, resumeId: string) {
  const head = useRecord(
    async (of) => {
      const [headers, summaries] = await together(
        api.getCrewHeader(of).then((reply) => readList(reply).rows),
        api.getCrewSummary(of).then(({ data }) => data?.results ?? []),
      )
      return { data: { headers, summaries } }
    },
    { of: resumeId, none: '该简历不存在' },
  )

  // without a resume the page shows none of its parts
  const of = resumeId && userId
  /** Typed records, and the photos of all the others in one sequence */
  const service = useRecord(
    async (user) => {
      const { data } = accepted(await api.getCrewService(user))
      if (!data) return {}
      const pictures = data.flatMap(({ seamanBook }) => parseList<string>(seamanBook))
      return { data: { typed: data.filter(({ aboardDate }) => aboardDate), pictures } }
    },
    { of },
  )
  const certificates = useRecord(api.getCrewCertificates, { of })

  const company = ref(false)
  onVisit(async () => {
    company.value = await isCompany()
  })
  return { head, service, certificates, company }
}
