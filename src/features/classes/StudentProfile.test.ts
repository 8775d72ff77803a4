/*
 * Mounts the student profile form with a name and a student number in its address, types a code
 * and submits. The stubbed fetch notes each address it is asked for and swaps the token before it
 * answers, so the reply arrives under another sign-in. One noted request, the check itself, then
 * shows that no save followed it.
 */
import { expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { setToken } from '@/common/token'
import { openPage } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { setUpPages, topPage } from '@/platform/pageStack'
import { openStorage, setStorage } from '@/platform/storage'
import StudentProfile from './StudentProfile.vue'

test('a name whose code is checked until somebody else has signed in is not the name of that user', async () => {
  await openStorage('student')
  setUpPages({ routes: { '/name': {} }, tabs: [], entry: '', home: '' }, () => {})
  openPage('/name', { name: '罗成', student_no: '7' })
  setToken('T1')
  setStorage('userInfo', { userName: '13800000000' })
  const asked: string[] = []
  vi.spyOn(window, 'fetch').mockImplementation(async (address) => {
    asked.push(String(address))
    setToken('T2')
    return Response.json({ code: 0 })
  })
  const page = topPage()
  const app = createApp(
    defineComponent(() => {
      if (page) providePage(page)
      return () => h(StudentProfile)
    }),
  )
  const root = document.body.appendChild(document.createElement('div'))
  app.mount(root)
  const code = root.querySelector<HTMLInputElement>('[placeholder=验证码]')
  if (code) code.value = '123456'
  // Setting `value` from a script fires no event, so the form would not learn of the code without
  // this one.
  code?.dispatchEvent(new Event('input'))
  root.querySelector('form')?.dispatchEvent(new Event('submit'))
  await vi.waitFor(() => expect(asked).toHaveLength(1))
  // `waitFor` ends with the first request; a wrongly sent second one needs this time to show up.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(asked).toEqual([expect.stringContaining('qlsms/check')])
  app.unmount()
})
