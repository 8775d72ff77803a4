/** Draws something over the page on top for as long as it takes to answer: a picker, a choice of sources. */
import { type Component, createApp, defineComponent, h } from 'vue'
import { providePage } from './page'
import { onPageEvent, topPage } from './pageStack'

/** What is open: the second tap of a double tap opens no second one. */
const asking = new Set<Component>()

/**
 * The component emits `answer` with what was chosen, and `closed` once it has gone from the screen. Nothing is
 * answered when it closes without a choice, or when its page goes.
 */
export function askOverPage<Answer>(component: Component, props: object): Promise<Answer | undefined> {
  if (asking.has(component)) return Promise.resolve(undefined)
  asking.add(component)
  const page = topPage()
  const host = document.createElement('div')
  host.className = 'page'
  return new Promise((resolve) => {
    const answer = (value?: Answer) => {
      asking.delete(component)
      resolve(value)
    }
    const remove = () => {
      answer()
      stopListening?.()
      app.unmount()
      host.remove()
    }
    const app = createApp(
      defineComponent(() => {
        if (page) providePage(page)
        return () => h(component, { ...props, onAnswer: answer, onClosed: remove })
      }),
    )
    const stopListening = page && onPageEvent(page, 'unload', remove)
    const layer = document.querySelector('.page-layer.top') ?? document.body
    layer.append(host)
    app.mount(host)
  })
}
