import { showImagePreview } from 'vant'
import { isStray } from './doubleTap'
import { takeBackPress } from './pageStack'

let withdraw = () => {}

/** Shows pictures full screen, to be swiped through and enlarged, in place of those that are open. */
export function showPictures(addresses: string[], first = 0): void {
  withdraw()
  const preview = showImagePreview({
    images: addresses,
    startPosition: first,
    closeOnPopstate: false,
    beforeClose: () => !isStray(),
    onClose: () => withdraw(),
  })
  withdraw = takeBackPress(() => {
    // one that has only begun to open doesn't tell that it closes
    withdraw()
    preview?.close()
  })
}
