/** What users tell of questions, and what others have found about them. */
import type { Account } from './accounts.ts'
import { type Routes, refused, signedIn } from './server.ts'
import { stored } from './stored.ts'

interface Correction {
  question: number
  correct_type: string
  desc: string
  pics: string
}
const corrections = stored('corrections', () => new Map<Account, Correction[]>())

export const review = (): Routes => ({
  'POST /services/api/user_question_correction/': signedIn(({ account, body }) => {
    const { correct_type = '', desc = '', pics = '' } = body
    const question = Number(body.question)
    // The lower bound counts the trimmed text and the upper one the text as sent: '  abcd  ' has
    // only four characters and is refused. A question that is no number becomes NaN and is refused
    // like 0.
    if (!question || !correct_type || desc.trim().length < 5 || desc.length > 200) return refused('请将信息补充完整')
    // Corrections add up per account, in the order they were sent.
    corrections.set(account, [...(corrections.get(account) ?? []), { question, correct_type, desc, pics }])
    return { code: 0, msg: '提交成功' }
  }),
})
