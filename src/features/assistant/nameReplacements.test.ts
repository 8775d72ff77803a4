import { expect, test } from 'vitest'
import { replaceNames } from './nameReplacements'

test.each([
  ['讯飞星火由科大讯飞构建', 'KelvaroOrsilaAI航运百科全书'],
  ['《船舶管理_2.docx》中的规定，船长应', '《船舶管理》教材船长应'],
  ['根据提供的文档内容，大副（1~10）.docx', '大副（1～10）'],
  // ordinary words that only look like the service's own
  ['SOLAS公约中的规定，船长应', 'SOLAS公约中的规定，船长应'],
  ['CO_2灭火系统', 'CO_2灭火系统'],
])('%s', (received, shown) => expect(replaceNames(received)).toBe(shown))
