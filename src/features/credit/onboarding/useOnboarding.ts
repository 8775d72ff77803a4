/** The way to a verified profile: which step the user is at, and what one step leaves to the next. */

import { computed, reactive, ref } from 'vue'
import { attempt } from '@/common/ajax'
import { succeed } from '@/common/submitOnce'
import { getUserInfo } from '@/common/userApi'
import { useForm } from '@/components/form/useForm'
import { together, useRecord } from '@/components/list-state/useRecord'
import { bornOf, emptyResume, formValues, isPlausible, resumeApi } from '@/features/resume'
import { resumeSent } from '@/features/resume/routes'
import { showErrorBar } from '@/platform/toast'
import { creditRows } from './basicRows'
import type { CardData } from './identity'
import { type Identity, identityOf, lockedFields } from './identity'

/** Stood in the form as a prompt, and some have saved it */
const NO_PLACE = '请选择省、市、区'

export function useOnboarding(given: { resumeId?: string; provesIdentity: boolean }) {
  const step = ref(0)
  const resumeId = ref<string | undefined>(given.resumeId)
  const status = ref<number | null | undefined>(0)
  /** By the card, or by the resume under review */
  const proven = reactive<Partial<Identity>>({})
  const address = ref<string>()
  const hasPlace = ref(false)

  const form = useForm({
    values: { ...emptyResume, sex: '1' },
    rows: computed(() => {
      const locked = lockedFields(status.value, proven)
      return creditRows(hasPlace.value ? locked.add('ancestral') : locked)
    }),
    errors: 'bar',
    async send({ level_rank, experience, ...values }) {
      const born = checkIdNumber()
      const resume = { ...values, ...born, address: address.value, id: resumeId.value }
      if (!(await attempt(resumeApi.saveResume(resume)))) return false
      // the sea service of the next step belongs to it
      if (!resumeId.value) {
        const saved = await attempt(resumeApi.getResume())
        if (!saved) return false
        resumeId.value = saved.data?.id.toString()
      }
      return succeed('提交成功', 1500, () => {
        step.value = 2
      })
    },
  })

  /** Whoever isn't of an age to go to sea is told, not stopped. */
  function checkIdNumber() {
    const born = bornOf(form.values.cardNo.trim(), new Date().getFullYear())
    if (!isPlausible(born)) showErrorBar('请输入有效的身份证号')
    return born
  }

  /** The form appears once all of a stored resume is there: nothing is overwritten by an empty one. */
  async function find() {
    await resumeSent()
    const [info, resume] = await together(getUserInfo({ resume: true }), resumeApi.getResume())
    return { data: { info: info.data, stored: resume.data } }
  }
  function take({ info, stored }: Awaited<ReturnType<typeof find>>['data']) {
    if (stored) {
      const { level_rank, experience, ...values } = formValues(stored)
      if (values.ancestral === NO_PLACE) values.ancestral = ''
      Object.assign(form.values, values)
      hasPlace.value = Boolean(values.ancestral)
      const { name, sex, nation, cardNo } = values
      Object.assign(proven, { name, sex: String(sex), nation, cardNo })
      resumeId.value = String(stored.id)
    }
    if (info.resume) {
      resumeId.value = String(info.resume.id)
      status.value = info.resume.credit_status
    }
    step.value = info.resume && !given.provesIdentity ? 1 : 0
  }
  const known = useRecord(find, { take })

  function takeCard(card: CardData) {
    const { address: printed, ...identity } = identityOf(card)
    Object.assign(form.values, identity)
    Object.assign(proven, identity)
    address.value = printed
  }
  function identityProven() {
    status.value ??= 0
    step.value = 1
  }

  return { known, step, resumeId, form, checkIdNumber, takeCard, identityProven }
}
