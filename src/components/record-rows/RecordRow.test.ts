import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { Rate } from 'vant'
import { expect, test } from 'vitest'
import { createApp, h } from 'vue'
import RecordRow from './RecordRow.vue'

test('a card takes the tap wherever it lands, and a button in it its own', () => {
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
  const taken: Record<string, number> = {}
  for (let x = card.left + 6; x < card.right - 6; x += 7) {
    for (let y = card.top + 6; y < card.bottom - 6; y += 7) {
      const isOwn = x > own.left && x < own.right && y > own.top && y < own.bottom
      const hit = document.elementFromPoint(x, y)?.closest('button')?.className.split(' ')[0]
      taken[`${isOwn ? 'own' : 'card'}: ${hit}`] = 1
    }
  }
  expect(Object.keys(taken).sort()).toEqual(['card: title', 'own: own'])
  app.unmount()
})
