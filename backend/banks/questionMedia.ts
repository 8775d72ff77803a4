/** Pictures and sounds of questions, whichever feature has them. */
import { readSound, soundOf } from '../english/sounds.ts'
import { readAloud } from '../english/speech.ts'
import { Content, type Routes } from '../shared/server.ts'
import { picture } from './pictures.ts'
import { picturePackage } from './published.ts'
import { wordOf } from './wordPack.ts'

const phoneticsOf = (word: string) => wordOf(word)?.dict?.word_result.simple_means.symbols[0]?.ph_am

export const questionMedia = (titleKey: string): Routes => ({
  // a sound, all pictures of a bank in one package, or one picture alone
  'GET /image-host/static/test-image/:name': async ({ params: { name = '' } }) => {
    const sound = await readSound(name)
    if (sound) return new Content('audio/mpeg', sound)
    const pictures = await picturePackage(name, titleKey)
    if (pictures) return new Content('application/zip', pictures)
    const content = await picture(name)
    return content && new Content('image/png', content)
  },

  // texts that were read aloud have their sound; all others are put together from the phonetics of their words
  'GET /file-host/speech/:name': async ({ params: { name = '' } }) => {
    const text = name.replace(/\.wav$/, '')
    const sound = await readSound(soundOf(text))
    if (sound) return new Content('audio/mpeg', sound)
    const words = text.match(/[\w-]+/g) ?? []
    return new Content('audio/wav', readAloud(words.map(phoneticsOf).join(' ')))
  },
})
