import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { $http } from '@/common/ajax'
import { openStorage, setStorage } from '@/platform/storage'
import { useTeacherForm } from './useTeacherForm'

vi.mock('@/platform/page', async (load) => ({
  ...(await load<object>()),
  usePageQuery: () => ({ params: '{"title":"立即组卷"}' }),
  onVisit: (load: () => unknown) => load(),
}))

const classes = [1, 2, 3].map((id) => ({ id, name: `${id}班` }))

test.each([
  [undefined, [1, 2, 3]],
  [[2], [2]],
])('with %o chosen before the classes have come, a new paper is for %o', async (chosen, scope) => {
  await openStorage('teacher')
  setStorage('classList', JSON.stringify(classes.slice(0, 2)))
  const reply = Promise.withResolvers<object>()
  vi.spyOn($http, 'get').mockReturnValue(reply.promise)
  let form = null as unknown as ReturnType<typeof useTeacherForm>['form']
  const app = createApp({
    setup() {
      form = useTeacherForm().form
      return () => null
    },
  })
  app.mount(document.createElement('div'))
  if (chosen) form.values.scope = chosen
  reply.resolve({ results: classes })
  await new Promise((resolve) => setTimeout(resolve))
  expect(form.values.scope).toEqual(scope)
  app.unmount()
})
