/** The pictures of questions: files that came with the bank, which texts still name by their links. */
import { onScopeDispose, type ShallowRef, shallowRef } from 'vue'
import { findPicture, getSelectedBank } from '@/features/banks'
import { fileAddress, releaseAddress } from '@/platform/files'
import { settings } from '@/settings'

const host = settings.imageHost.replace(/^https?:/, '').replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
// a bracket inside the name belongs to it; one that closes Markdown's picture doesn't
const links = new RegExp(`https?:${host}(media/|static/test-image/)((?:[^"'\\s<>()]|\\([^"'\\s<>()]*\\))+)`, 'g')

const onHost = (name: string) => `${settings.imageHost}static/test-image/${name}`

/** `downloaded` is false for class papers: their pictures stay on the image host. */
export function useQuestionPictures(downloaded: boolean) {
  const imageMap = getSelectedBank()?.imageMap ?? {}
  const addresses = new Map<string, ShallowRef<string>>()

  function localAddress(name: string): string {
    const known = addresses.get(name)
    if (known) return known.value
    const address = shallowRef('')
    addresses.set(name, address)
    // an update may have replaced the pictures since the screen was opened
    fileAddress(imageMap[name] ?? '')
      .catch(() => fileAddress(findPicture(name)))
      .then(
        (found) => {
          address.value = found
        },
        (error) => {
          console.error('picture', name, error)
          address.value = onHost(name)
        },
      )
    return address.value
  }

  onScopeDispose(() => {
    for (const { value } of addresses.values()) releaseAddress(value)
  })

  return {
    /** Of a title's picture or video; empty until it is there. What the phone is missing comes from the image host. */
    pictureOf: (name: string) => (downloaded ? localAddress(name) : onHost(name)),
    /** An HTML or Markdown text with its pictures from the phone. */
    withPictures: (text: string) =>
      text.replace(links, (_, folder: string, name: string) =>
        downloaded ? localAddress(name) : settings.imageHost + folder + name,
      ),
  }
}
