import { showImagePreview } from 'vant'
import { isStray } from './doubleTap'
import { takeBackPress } from './pageStack'

/** Shows pictures full screen, to be swiped through and enlarged. */
export function showPictures(addresses: string[], first = 0): void {
  const preview = showImagePreview({
    images: addresses,
    startPosition: first,
    closeOnPopstate: false,
    beforeClose: () => !isStray(),
    onClose: () => withdraw(),
  })
  const withdraw = takeBackPress(() => {
    // one that has only begun to open doesn't tell that it closes
    withdraw()
    preview?.close()
  })
}
