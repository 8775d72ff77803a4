/*
 * Mounts a card in a real browser and probes, with the mouse held down, which button lies under
 * each point of a grid laid over it. The press comes first, the hits are gathered while it lasts,
 * and the release follows before they are compared.
 */
import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { Rate } from 'vant'
import { expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { createApp, h } from 'vue'
import RecordRow from './RecordRow.vue'

/**
 * Events that a script dispatches never make `:active` match; input sent through the devtools
 * protocol does.
 */
const devtools = cdp() as unknown as { send(method: string, values: object): Promise<void> }

test('a card takes the tap wherever it lands, and a button in it its own', async () => {
  const facts = { title: '大副', tags: ['甲类', '急招'], facts: ['5.4万吨', '集装箱船'], lines: ['上海上船'] }
  const app = createApp(() =>
    h(
      RecordRow,
      { ...facts, onOpen: () => {} },
      {
        default: () => h(Rate, { modelValue: 4, readonly: true }),
        foot: () => h('span', '远洋船舶管理'),
        buttons: () => h('button', { class: 'own' }, '删除'),
      },
    ),
  )
  app.mount(document.body.appendChild(document.createElement('div')))
  const card = (document.querySelector('.record-row') as Element).getBoundingClientRect()
  const own = (document.querySelector('.own') as Element).getBoundingClientRect()
  // what lies at a point may change while the finger is down
  const finger = { x: card.left + 30, y: card.top + 25, button: 'left', clickCount: 1 }
  await devtools.send('Input.dispatchMouseEvent', { type: 'mousePressed', ...finger })
  expect(document.querySelector('.covers:active')).not.toBeNull()
  const taken: Record<string, number> = {}
  for (let x = card.left + 6; x < card.right - 6; x += 7) {
    for (let y = card.top + 6; y < card.bottom - 6; y += 7) {
      const isOwn = x > own.left && x < own.right && y > own.top && y < own.bottom
      const hit = document.elementFromPoint(x, y)?.closest('button')?.className.split(' ')[0]
      // The keys serve as a set, so hundreds of equal hits leave one entry. A single stray point
      // adds another, such as `card: undefined` where no button lies, and fails the comparison.
      taken[`${isOwn ? 'own' : 'card'}: ${hit}`] = 1
    }
  }
  await devtools.send('Input.dispatchMouseEvent', { type: 'mouseReleased', ...finger })
  expect(Object.keys(taken).sort()).toEqual(['card: title', 'own: own'])
  app.unmount()
})
