/** What the answering service sends, one message after the other. */
import { parseJson } from '@/common/json'

interface Frame {
  code: number
  /** 1: more follows, 2: the last part */
  status?: number
  content?: string | null
}

/** What stands in place of an answer, and how long the user waits for it, in milliseconds */
interface Instead {
  text: string
  after: number
}

const fixedTexts: Record<number, Instead> = {
  66002: { text: '当前使用人数过多，请稍后再试。', after: 30_000 },
  62001: { text: '抱歉，没有找到与提问相关的内容，请尝试换个问题问问吧。', after: 0 },
  10013: { text: '问题中涉及敏感词汇，您可以换个问法，请重新提出。', after: 0 },
  10014: { text: '生成内容中涉及敏感词汇，将不能展示该结果，您可以换个问法，请重新提出。', after: 0 },
}

/** A part of the answer, or what stands in its place; nothing where the message says neither. */
export function readFrame(message: string): { part: string; last: boolean } | { instead: Instead } | undefined {
  const { code, status, content } = parseJson<Partial<Frame>>(message, {})
  const instead = fixedTexts[code ?? 0]
  if (instead) return { instead }
  return code === 0 && (status === 1 || status === 2) ? { part: content ?? '', last: status === 2 } : undefined
}
