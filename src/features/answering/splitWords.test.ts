import { expect, test } from 'vitest'
import { splitWords } from './splitWords'

test('the words between markup are split once, whichever of them is chosen', () => {
  const title = document.createElement('div')
  title.innerHTML = 'Port <u>five</u>, 左舵五 &amp;<img alt=""> go'
  const words = (chosen = '') => {
    splitWords(title, chosen)
    return [...title.querySelectorAll('.word')].map((word) => word.textContent + (word.matches('.chosen') ? '!' : ''))
  }
  expect(words()).toEqual(['Port', 'five', 'go'])
  expect(words('five')).toEqual(['Port', 'five!', 'go'])
  expect(words('go')).toEqual(['Port', 'five', 'go!'])
  expect(title.textContent).toBe('Port five, 左舵五 & go')
})
