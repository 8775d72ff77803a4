import { openAppSettings, systemInfo } from '@/platform/device'
import { showModal } from '@/platform/modal'
import { askOverPage } from '@/platform/overPage'
import { type PictureSource, refusedAccess, takePictures } from '@/platform/pictures'
import { getStorage, setStorage } from '@/platform/storage'
import AccessNotice from './AccessNotice.vue'
import SourceSheet from './SourceSheet.vue'

const PERMISSIONS = 'android.permission.CAMERA,android.permission.READ_EXTERNAL_STORAGE'

const refusals = {
  camera:
    '请打开手机相机相册功能（点击确定后在权限中授权相机相册功能）,拍摄的照片和选择的照片、媒体内容和文件将用于您发布的动态或头像',
  album: '请打开相册存储功能（点击确定后在权限中授权相册存储功能）,选择的照片、媒体内容和文件将用于您发布的动态或头像',
}

/**
 * Lets the user take or choose pictures. It is explained what the app wants with them, until some have been chosen
 * once: that is remembered under `noticeKey`, one for each form.
 */
export async function choosePictures({ limit = 1, noticeKey = 'scope' } = {}): Promise<File[]> {
  const { system } = systemInfo()
  const explains = !getStorage(noticeKey)
  let source: PictureSource | undefined
  // other systems ask for the source by themselves
  if (system === 'android') {
    source = await askOverPage<PictureSource>(SourceSheet, { explains })
    if (!source) return []
  }
  // the phone asks for its permission as it opens the camera, and gives nothing where that is refused
  const taking = takePictures({ source, several: limit > 1 })
  if (system === 'ios' && explains) askOverPage(AccessNotice, { until: taking })
  const files = await taking
  if (files.length) setStorage(noticeKey, PERMISSIONS)
  const refused = files.length ? undefined : await refusedAccess(source)
  if (refused && (await showModal({ title: '提示', content: refusals[refused] }))) await openAppSettings()
  return files
}
