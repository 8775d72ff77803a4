/** Pictures that users send: kept under names of the back end's own, and served again by the image host. */
import { randomUUID } from 'node:crypto'
import { type Call, Content, type Routes, refused, signedIn } from './server.ts'
import { stored } from './stored.ts'

const LARGEST = 20 * 1024 * 1024

/** How each kind of picture begins; a name or a type that the sender gives proves nothing. */
const kinds: [kind: string, start: RegExp][] = [
  ['png', /^\x89PNG\r\n/],
  ['jpeg', /^\xff\xd8\xff/],
  ['gif', /^GIF8/],
  ['webp', /^RIFF....WEBP/s],
]

const pictures = stored('uploads', () => new Map<string, Content>())

/** Keeps the picture in this field of the form; gives its path behind the image host. */
async function keep({ body }: Call, field: string): Promise<string | undefined> {
  const file = body[field]
  if (!(file instanceof Blob) || file.size > LARGEST) return undefined
  const bytes = Buffer.from(await file.arrayBuffer())
  const start = bytes.toString('latin1', 0, 12)
  const kind = kinds.find(([, pattern]) => pattern.test(start))?.[0]
  if (!kind) return undefined
  const name = `${randomUUID()}.${kind}`
  pictures.set(name, new Content(`image/${kind}`, bytes))
  return `/media/uploads/${name}`
}

const noPicture = refused('请上传20MB以内的图片')

const upload = signedIn(async (call) => {
  const path = await keep(call, 'file')
  return path ? { code: 200, msg: '上传成功', url: `${call.origin}/image-host${path}` } : noPicture
})

export const uploads = (): Routes => ({
  'POST /revarad-api/common/upload': upload,
  'POST /image-host/revarad-api/common/upload': upload,
  'POST /image-host/zeblun/upload/': signedIn(async (call) => {
    const path = await keep(call, 'filename')
    return path ? { msg: path } : noPicture
  }),
  'GET /image-host/media/uploads/:name': ({ params: { name = '' } }) => {
    const picture = pictures.get(name)
    // kept from before a change of these files it is of another class by the same name
    return picture && new Content(picture.type, picture.body)
  },
})
