/** The seafarers' register: which certificates stand under an identity number. */
import { createHash } from 'node:crypto'

type Entry = Record<string, string>

const DAY = 86_400_000
const dayText = (inDays: number) => new Date(Date.now() + inDays * DAY).toLocaleDateString('sv-SE')

/** Certificates run for years; how long ago each was issued differs from person to person. */
function entry(kind: string, number: string, years: number, issuedBy: string, seed: number): Entry {
  const issued = -60 - ((seed * 37) % (years * 300))
  const expires = dayText(issued + years * 365)
  return {
    证书状态: '有效',
    证书号码: `${kind}${number}`,
    签发日期: dayText(issued),
    有效日期: expires,
    截止日期: expires,
    签发机关: issuedBy,
  }
}

const trainingItems = ['基本安全', '精通救生艇筏和救助艇', '高级消防', '精通急救', '保安意识']

/** Nothing for a number that belongs to nobody of an age to go to sea. */
export function registeredCertificates(idNumber: string): Record<string, Entry[]> | undefined {
  const [, year] = /^[1-9]\d{5}((?:19|20)\d\d)(?:0[1-9]|1[0-2])(?:0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.exec(idNumber) ?? []
  const age = new Date().getFullYear() - Number(year)
  if (!(age >= 18 && age <= 75)) return undefined
  // the same at every look-up, and without a part of the identity number
  const number = String(createHash('sha256').update(idNumber).digest().readUInt32BE() % 1e9).padStart(9, '0')
  const seed = Number(number) % 997
  const health = (kind: string) => ({
    ...entry(kind, number, 2, '海员健康体检中心', seed),
    授权海事机关: '浙江海事局',
  })
  return {
    健康证书: [health('3309HB'), { ...health('3309HA'), 证书状态: '失效', 截止日期: dayText(-40) }],
    海船合格证: [entry('HG', number, 5, '浙江海事局', seed)],
    海船合格证项目: trainingItems.map((name, at) => {
      const expires = at === trainingItems.length - 1 ? '' : dayText(1625 - seed)
      return {
        培训项目名称: name,
        证书状态: '有效',
        签发日期: dayText(-200 - seed),
        有效日期: expires || '长期有效',
        截止日期: expires,
        签发机关: '浙江海事局',
      }
    }),
    海船适任证: [entry('AAC', number, 5, '浙江海事局', seed + 3)],
    海员证: [entry('A0', number, 5, '舟山海事局', seed + 8)],
  }
}
