/** Words and whole questions in translation. */
import { reactive, ref, useTemplateRef } from 'vue'
import { requireNetwork } from '@/common/network'
import { useSound } from '@/common/sound'
import { useToast } from '@/common/submitOnce'
import { questionText, translateQuestion } from '@/components/translatePopup/translateQuestion'
import { hasMeaning } from '@/components/translatePopup/words'
import type { Screen } from './runs'

/** The screen draws the word popup under the ref `wordPopup`. */
export function useTranslation(screen: Screen) {
  // `chosen`, `question` and the popup belong to each call, so two screens that use this don't
  // share a word or a translation.
  const toast = useToast()
  const popup = useTemplateRef<{ open(): void }>('wordPopup')
  const { isPlaying, play } = useSound()
  const question = reactive({ show: false, paragraphs: [] as string[] })
  const chosen = ref('')

  // A word that `hasMeaning` turns down leaves the last choice and the popup as they were.
  function lookUp(word: string) {
    if (!hasMeaning(word)) return
    chosen.value = word
    popup.value?.open()
  }

  async function playAudio(address?: string) {
    // The order of the two conditions matters: on this screen `||` stops at the first one, so
    // `requireNetwork` isn't even asked; elsewhere its answer decides whether the sound plays.
    if (screen === 'exercise-answers' || (await requireNetwork('离线状态不支持播放'))) play(address)
  }

  async function translate(title: string, options?: { option: string; value: string }[]) {
    try {
      // Filled before `show` is set, so the display never opens on the paragraphs of an earlier
      // question. If the call throws, both keep their former values.
      question.paragraphs = await translateQuestion(questionText(title, options))
      question.show = true
    } catch (error) {
      console.error('translation', error)
      toast(screen === 'exercise-answer' ? '翻译失败' : '在线翻译失败')
    }
  }

  return { chosen, lookUp, isPlaying, playAudio, question, translate }
}
