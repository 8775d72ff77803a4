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

/** Milliseconds in which a tap is still the second one of the double tap that opened the sheet */
const DOUBLE_TAP = 250

/** The place of the chosen action; undefined when the user chose none. */
export function chooseAction(actions: Action[]): Promise<number | undefined> {
  return new Promise((resolve) => {
    const show = ref(true)
    const opened = performance.now()
    const focus = leadFocus()
    const close = (chosen?: number) => {
      withdraw()
      focus.back()
      show.value = false
      resolve(chosen)
    }
    const tapped = (chosen?: number) => performance.now() - opened > DOUBLE_TAP && close(chosen)
    const withdraw = takeBackPress(close)
    const sheet = createApp(() =>
      h(ActionSheet, {
        show: show.value,
        actions,
        cancelText: '取消',
        closeOnPopstate: false,
        transitionAppear: true,
        'onUpdate:show': () => tapped(),
        onSelect: (_: Action, place: number) => tapped(place),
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
