/** A sheet of actions that comes from the bottom, over whatever page the user is on. */
import { ActionSheet } from 'vant'
import { createApp, h, nextTick, ref } from 'vue'
import { leadFocus } from './focus'
import { takeBackPress } from './pageStack'

interface Action {
  name: string
  /** Address of a picture */
  icon?: string
}

/** The place of the chosen action; undefined when the user chose none. */
export function chooseAction(actions: Action[]): Promise<number | undefined> {
  return new Promise((resolve) => {
    const show = ref(true)
    const focus = leadFocus()
    const close = (chosen?: number) => {
      withdraw()
      focus.back()
      show.value = false
      resolve(chosen)
    }
    const withdraw = takeBackPress(close)
    const sheet = createApp(() =>
      h(ActionSheet, {
        show: show.value,
        actions,
        cancelText: '取消',
        closeOnPopstate: false,
        transitionAppear: true,
        'onUpdate:show': () => close(),
        onSelect: (_: Action, place: number) => close(place),
        onClosed: () => {
          sheet.unmount()
          place.remove()
        },
      }),
    )
    const place = document.body.appendChild(document.createElement('div'))
    sheet.mount(place)
    nextTick().then(() => {
      const drawn = place.querySelector<HTMLElement>('.van-popup')
      if (drawn) focus.into(drawn)
    })
  })
}
