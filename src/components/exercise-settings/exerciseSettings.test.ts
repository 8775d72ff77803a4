import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { createApp, defineComponent, h } from 'vue'
import { openPage, relaunch } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { goBack, setUpPages, topPage } from '@/platform/pageStack'
import { getStorage, openStorage } from '@/platform/storage'
import ExerciseSettings from './exerciseSettings.vue'
import { useLook } from './useLook'

test('a chosen theme is kept, and is that of toasts and dialogs only while a page that has it is on top', async () => {
  await openStorage('settings')
  setUpPages({ routes: { '/practice': {}, '/notes': {} }, tabs: [], entry: '', home: '' }, () => {})
  relaunch('/practice')
  const page = topPage()
  if (!page) throw new Error('not opened')
  page.mounted = true
  const Screen = defineComponent(() => {
    providePage(page)
    // what a page provides reaches the components in it
    return () => h(Look)
  })
  const Look = defineComponent(() => {
    const look = useLook()
    const setStyle = (styleClass: string) => {
      look.styleClass = styleClass
    }
    return () => h(ExerciseSettings, { onSetStyle: setStyle })
  })
  createApp(Screen).mount(document.body.appendChild(document.createElement('div')))

  await screen.getByText('夜间').click()
  expect(getStorage('setStyle')).toBe('view_model3')
  const dressed = () => document.documentElement.classList.contains('view_model3')
  const seen = [dressed()]
  openPage('/notes')
  seen.push(dressed())
  goBack()
  seen.push(dressed())
  expect(seen).toEqual([true, false, true])
})
