/** Short films and live broadcasts, and the pictures that the community's samples show. */
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import type { Account } from '../shared/accounts.ts'
import { svg } from '../shared/media.ts'
import { type Call, Content, type Routes, refused, signedIn } from '../shared/server.ts'
import { results, sailors } from './samples.ts'
import { drawResults, drawSailor, drawScene, type Scene } from './scenes.ts'
import { likesOf, listOf, tables, toggleLike, type Video } from './tables.ts'

const found = '/revarad-api/found/dynamic'
const noVideo = refused('视频不存在')

/**
 * Takes the call first and the video second, so that videoFor(call) can serve listOf as the
 * function that shows a row. Addresses start with the origin of the call, and likes are counted
 * anew each time.
 */
const videoFor =
  ({ origin }: Call) =>
  ({ id, kind, introduction, file, plays }: Video) => ({
    id,
    introduction,
    videoType: kind,
    picture: `${origin}/image-host/media/films/${file}.svg`,
    linkUrl: `${origin}/image-host/films/${file}.mp4`,
    playCount: plays,
    likeCount: likesOf('video', id).length,
  })
/**
 * Kinds arrive as text from the query or the path, hence Number. A missing kind becomes NaN, which
 * equals nothing, so the list is empty.
 */
const ofKind = (kind: unknown) => tables.videos.rows.filter((video) => video.kind === Number(kind))
const likes = ({ id }: Account, video: Video) => likesOf('video', video.id).some(({ userId }) => userId === id)

/** The name says what is drawn: sea-dusk-container. */
function sceneOf(name = ''): Scene | undefined {
  // A name that doesn't fit gives null, and the empty list then leaves both parts undefined. The
  // cast below holds only while the words in this pattern are keys of hours and subjects.
  const [, hour, subject] = /^sea-(day|dusk|night|fog)-(container|bulker|lighthouse|crane|open)\.svg$/.exec(name) ?? []
  return hour && subject ? ({ hour, subject } as Scene) : undefined
}

const film = async ({ params: { name = '' } }: Call) => {
  const file = new URL(`./films/${name}`, import.meta.url)
  // The pattern allows one plain file name ending in .mp4, so a slash or a second dot gives
  // undefined, as does a film that isn't in the folder. The whole film is read into memory for
  // each request.
  return /^[\w-]+\.mp4$/.test(name) && existsSync(file) ? new Content('video/mp4', await readFile(file)) : undefined
}

/** Of all kinds of banners that the address can have, the sample knows broadcasts. */
const broadcasts = ({ query, origin }: Call) => {
  if (query.bannerClassify !== '3') return { code: 200, total: 0, rows: [] }
  const picture = (name: string) => `${origin}/image-host/media/community/${name}.svg`
  const rows = [
    { id: 1, bannerPicture: picture('sea-day-crane'), linkUrl: `${origin}/file-host/live.html`, isLive: 1 },
    { id: 2, bannerPicture: picture('sea-dusk-container'), linkUrl: '', isLive: 0 },
  ]
  return { code: 200, total: rows.length, rows }
}
const livePage = `<!doctype html><html lang="zh-CN"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>培训直播</title><style>body{margin:0;background:#0c1730;color:#fff;font:16px/1.7 sans-serif}video{width:100%;height:70vh;object-fit:cover}p{margin:16px}</style>
<video src="/image-host/films/sea-day-crane.mp4" autoplay muted loop playsinline></video><p>培训直播：装卸作业中的安全要点</p></html>`

export const videos = (): Routes => ({
  [`GET ${found}/videoList`]: (call) => listOf(ofKind(call.query.videoType), call.query, videoFor(call)),
  [`GET ${found}/videoIdList/:kind`]: ({ params }) => {
    const data = ofKind(params.kind).map(({ id }) => id)
    return { code: 200, data, total: data.length }
  },
  [`GET ${found}/videoInfoById/:id`]: (call) => {
    const video = tables.videos.find(call.params.id)
    if (!video) return noVideo
    // A visitor who isn't signed in gets isLike 0, like somebody who hasn't liked the video.
    return { code: 200, data: { ...videoFor(call)(video), isLike: call.account && likes(call.account, video) ? 1 : 0 } }
  },
  [`POST ${found}/submitViewCount/:id`]: ({ params }) => {
    const video = tables.videos.find(params.id)
    if (!video) return noVideo
    // Changes the row itself, so later answers show the new count. Each request counts, signed in
    // or not, even from the same viewer.
    video.plays += 1
    return { code: 200 }
  },
  [`POST ${found}/submitFansVideo/:id`]: signedIn(({ account, params }) => {
    const video = tables.videos.find(params.id)
    if (!video) return noVideo
    // toggleLike would take back a like already given, so it is called only when there is none.
    // Sending the request twice leaves one like.
    if (!likes(account, video)) toggleLike(account, 'video', video.id)
    return { code: 200 }
  }),
  'GET /revarad-api/banner/bannershufflingmodel/list': broadcasts,
  'GET /file-host/live.html': () => new Content('text/html', livePage),

  'GET /image-host/films/:name': film,
  'GET /video-host/films/:name': film,
  'GET /image-host/media/films/:name': ({ params }) => {
    // Upright, as films are: 540 wide makes the subject 0.9 of its usual size, and the horizon
    // lies at 537.6 of 960.
    const scene = sceneOf(params.name)
    return scene && svg(drawScene(scene, 540, 960))
  },
  'GET /image-host/media/community/:name': ({ params: { name = '' } }) => {
    const scene = sceneOf(name)
    // The keys have no ending: results-1.svg is looked up as results-1. A name that is neither
    // scene nor sheet gives undefined.
    const sheet = results[name.replace('.svg', '')]
    return scene ? svg(drawScene(scene)) : sheet && svg(drawResults(sheet))
  },
  'GET /image-host/media/sailors/:name': ({ params }) => {
    // parseInt stops at the dot, so 3.svg gives 3. A name without a leading number gives NaN,
    // which finds no sailor, and nothing is drawn.
    const at = Number.parseInt(params.name ?? '', 10)
    return sailors[at] && svg(drawSailor(at, sailors[at][2]))
  },
})
