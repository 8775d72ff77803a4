/**
 * The assistant of one screen: its exchange about the current question, the answer typed out. It outlives the panels,
 * which come and go with the mode and the slides.
 */
import { reactive, ref, watch } from 'vue'
import { attempt } from '@/common/ajax'
import { checkNetwork } from '@/common/network'
import { useTypingOut } from '@/common/typingOut'
import { toast } from '@/platform/toast'
import { type Explanation, getExplanation } from './api'
import type { RunState } from './useRun'

export const asks: Record<Explanation, string> = {
  jiangjie: '详细讲解本题',
  fenxi: '详细分析本题各选项',
  gonggu: '巩固本题知识点 并举一反三',
  cihui: '列出本题的重点词汇',
}

/** The back end's forms of "not there yet". */
const isMissing = (text: string | undefined): text is undefined => !text || text === '-' || text === '--'

export function useExplanation({ current, isEnglish }: Pick<RunState, 'current' | 'isEnglish'>) {
  /** Without `askText` there is none */
  const exchange = reactive({ askText: '', ready: false })
  /** What is being asked just now */
  const asking = ref('')
  const { text, typeOut, stop } = useTypingOut()
  /** The answer to an earlier one is no longer wanted */
  let latest: symbol | undefined

  watch(
    () => current.value?.id,
    () => {
      stop()
      exchange.askText = ''
      asking.value = ''
    },
  )

  /** True once the exchange has begun; the user has been told why when it hasn't. */
  async function ask(type: Explanation): Promise<boolean> {
    const question = current.value
    if (!question) return false
    if (!(await checkNetwork())) toast('离线模式下 该功能不可用')
    else if (Number(question.type) === 7) toast('当前题型暂不支持AI答疑功能')
    else if (type === 'cihui' && !isEnglish) toast('此问题只适用于英语题')
    else {
      const asked = Symbol(type)
      latest = asked
      asking.value = asks[type]
      const answered = getExplanation(question.id, type)
      await answered.catch(() => {})
      // nobody hears of a failure at another question
      if (current.value?.id !== question.id || latest !== asked) return false
      asking.value = ''
      const reply = await attempt(answered)
      if (!reply) return false
      const answer = reply.data?.[type]
      stop()
      exchange.askText = asks[type]
      exchange.ready = !isMissing(answer)
      if (!isMissing(answer)) typeOut(answer)
      return true
    }
    return false
  }

  return {
    exchange,
    asking,
    text,
    ask,
    /** Knowledge points are shown whole: one choice for all questions */
    knowledgeOpen: ref(false),
    feedbackOpen: ref(false),
    feedback: ref(''),
  }
}

export type Assistant = ReturnType<typeof useExplanation>
