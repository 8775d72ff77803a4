/** Whether the user is a certified teacher, and what the phone keeps of that. */
import { ref, shallowRef } from 'vue'
import { type ApiResponse, accepted, Refusal } from '@/common/ajax'
import { parseJson, parseList } from '@/common/json'
import { readForForm } from '@/common/known'
import { readList } from '@/common/listReply'
import { userId } from '@/common/session'
import { onVisit } from '@/platform/page'
import { openPage } from '@/platform/pageStack'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { getClassNames, getSchools, getTeacher, teacherId } from './api'

export interface ClassName {
  id: number
  name: string
}

/** The classes as far as they are known; `loadClassNames` brings them up to date. */
export const knownClassNames = () => parseList<ClassName>(getStorage('classList'))

export async function loadClassNames(): Promise<ClassName[]> {
  const { rows } = readList(await asTeacher(getClassNames))
  setStorage('classList', JSON.stringify(rows.map(({ id, name }) => ({ id, name }))))
  return rows
}

export async function loadSchools(): Promise<string[]> {
  const { rows } = readList(await getSchools())
  setStorage('schoolList', JSON.stringify(rows))
  return rows.map(({ name }) => name)
}

export const teacherSchool = () => parseJson<{ school?: string }>(getStorage('teacherMsg'), {}).school ?? ''

async function loadTeacher() {
  const [teacher] = readList(await getTeacher()).rows
  if (teacher) {
    setStorage('teacher_id', teacher.id)
    setStorage('teacherMsg', JSON.stringify({ school: teacher.school }))
  } else for (const key of ['teacher_id', 'teacherMsg', 'classList']) removeStorage(key)
  return teacher
}

/**
 * For what a teacher alone may ask: without one the back end would have nothing to go by. Once the teacher is known it is
 * asked at once: whatever is read again by itself is quiet only until the first `await`.
 */
export async function asTeacher<Reply>(ask: () => Promise<Reply>): Promise<Reply> {
  if (teacherId() === '' && !(await loadTeacher())) throw new Refusal('请先完成教师认证', { final: true })
  return ask()
}

/** Opens the form that changes it. All of it is sent, so it has to be as it is by now. */
export async function edit(title: '编辑' | '编辑班级', read: () => Promise<ApiResponse<object>>): Promise<void> {
  const form = '/pages/classes/renzheng'
  const data = await readForForm(form, async () => accepted(await read()))
  if (data) openPage(form, { params: JSON.stringify({ title, data }) })
}

/** The state of the last visit at once, corrected whenever the page shows. */
export function useTeacher() {
  const state = ref<'unknown' | 'student' | 'teacher' | 'failed'>(
    userId() === '' ? 'student' : teacherId() === '' ? 'unknown' : 'teacher',
  )
  const failure = shallowRef<unknown>()
  const classesCount = ref<number>()

  async function check() {
    if (userId() === '') return
    if (state.value === 'failed') state.value = 'unknown'
    try {
      const teacher = await loadTeacher()
      state.value = teacher ? 'teacher' : 'student'
      classesCount.value = teacher?.classes_count
      if (teacher) await loadClassNames()
    } catch (error) {
      console.error(error)
      failure.value = error
      if (state.value === 'unknown') state.value = 'failed'
    }
  }
  onVisit(check)
  return { state, failure, classesCount, check }
}
