import { upload } from '@/platform/http'
import { untilLeft } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { settings } from '@/settings'
import { type ApiResponse, done, reasonOf, tellFailure } from './ajax'
import { untilSessionEnd } from './token'

const behindHost = (path: string) => settings.imageHost + path.replace(/^\/+/, '')

/** The image host takes pictures at two addresses; which one a form uses is up to the back end that reads them. */
const targets = {
  common: { path: 'revarad-api/common/upload', field: 'file', address: ({ url }: ApiResponse) => url },
  zeblun: { path: 'zeblun/upload/', field: 'filename', address: ({ msg }: ApiResponse) => msg && behindHost(msg) },
}
export type UploadTarget = keyof typeof targets

/** The picture's full address; nothing once the user has been told why there is none, has left, or has given it up. */
export async function uploadPicture(
  file: File,
  to: UploadTarget = 'common',
  options: { onProgress?: (share: number) => void; signal?: AbortSignal } = {},
): Promise<string | undefined> {
  const { path, field, address } = targets[to]
  const left = untilLeft()
  const session = untilSessionEnd()
  const headers = { Authorization: `Bearer ${getStorage('token')}` }
  try {
    const { status, body } = await upload({ url: behindHost(path), headers, field, file }, options)
    if (session.aborted) return undefined
    const reply: ApiResponse = typeof body === 'object' && body ? body : { code: status }
    const uploaded = status < 400 && done(reply) && address(reply)
    if (uploaded) return String(uploaded)
    if (!left.aborted) toast(done(reply) ? '图片上传失败，请重试' : reasonOf(reply))
  } catch (error) {
    if (left.aborted || options.signal?.aborted) console.error(error)
    else tellFailure(error)
  }
  return undefined
}
