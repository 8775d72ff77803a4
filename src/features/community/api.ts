import { $http, type CallOptions } from '@/common/ajax'
import { userId } from '@/common/session'
import type {
  Answer,
  Comment,
  FoundUser,
  Interaction,
  Notice,
  Post,
  Profile,
  Recruit,
  UserRecord,
  VideoRecord,
} from './types'

interface Rows<Row> {
  rows?: Row[]
  total?: number
}
const FOUND = '/found/dynamic'
const DYNAMIC = `${FOUND}/foundDynamic`
/** The lists are asked for their first page, which is larger each time. */
const grown = (pageSize: number) => `?pageNum=1&pageSize=${pageSize}`
const forGuests = () => ({ noAuth: userId() === '' })

export const foundList = (type: string, pageSize: number) =>
  $http.get<Rows<Post>>(`${FOUND}/foundList`, { pageNum: 1, pageSize, type }, forGuests())
export const foundXSLList = (pageSize: number) =>
  $http.get<Rows<Post>>(`${FOUND}/foundXSLList`, { pageNum: 1, pageSize }, { noAuth: true })
export const videoList = (videoType: number, pageSize: number) =>
  $http.get<Rows<VideoRecord>>(`${FOUND}/videoList`, { pageNum: 1, pageSize, videoType }, forGuests())

export interface LiveBanner {
  bannerPicture: string
  linkUrl: string
  isLive: number
}
export const getLiveInfo = () =>
  $http.get<Rows<LiveBanner>>('/banner/bannershufflingmodel/list', { bannerClassify: 3 }, { noAuth: true, quiet: true })

export const dynamicup = (post: string, author: string) =>
  $http.get<Rows<Post>>(`${DYNAMIC}/dynamicup/${post}/${author}${grown(10)}`)
export const dynamicdown = (post: string, size: number) =>
  $http.get<Rows<Comment>>(`${DYNAMIC}/dynamicdown/${post}${grown(size)}`)
export const xsqzup = (bounty: string) => $http.get<Rows<Post>>(`${DYNAMIC}/xsqzup/${bounty}${grown(10)}`)
export const xsqzdown = (bounty: number | string, size: number) =>
  $http.get<Rows<Comment>>(`${DYNAMIC}/xsqzdown/${bounty}${grown(size)}`)
export const xsqzdownIds = (bounty: string) =>
  $http.get<{ data?: (number | string)[] }>(`${DYNAMIC}/xsqzdownIds/${bounty}`)
export const answerup = (answer: string | number) =>
  $http.get<Rows<Answer>>(`${DYNAMIC}/answerup/${answer}${grown(10)}`)
export const answerdown = (answer: string | number, size: number) =>
  $http.get<Rows<Comment>>(`${DYNAMIC}/answerdown/${answer}${grown(size)}`)

export interface NewComment {
  content: string
  timelineId: number | string
  /** The answer that it replies to, else empty */
  replyId: number | string
  isBest: '0' | 0
}
/** `data` is the new comment's id. */
export const submitComments = (comment: NewComment) => $http.post<{ data?: number }>(`${FOUND}/submitComments`, comment)
export const submitLike = ({ id, likeFlag }: Pick<Post, 'id' | 'likeFlag'>) =>
  $http.get<{ data?: number }>(`${FOUND}/submitLike/${id}/${likeFlag}`)
export const submitxslAnwser = (comment: number) =>
  $http.post<{ data?: number }>(`${FOUND}/submitxslAnwser/${comment}`, {})
export const submitFans = (user: number | string) => $http.post(`${FOUND}/submitFans/${user}`, {})
export const closeFans = (user: number) => $http.post(`${DYNAMIC}/closeFans/${user}`, {})
export const jubao = (reply: number) => $http.post('/services/api/report_record/', { reply })

export interface Letter {
  type: 'timeline_like' | 'reply_like' | 'comment'
  /** What was liked or commented on */
  content: string
  /** Of the like or the comment */
  targetId?: number
  /** Who is told */
  userId: number
}
export const submitPrivateLetter = (letter: Letter) =>
  $http.post(`${FOUND}/submitPrivateLetter`, letter, { quiet: true })

export const submitFoundDynamic = (post: { content: string; imgs: string; type?: string }) =>
  $http.post(`${FOUND}/submitFoundDynamic`, post)

export const userInfo = (user?: string) =>
  $http.get<{ data?: Profile }>(`${DYNAMIC}/userInfo`, user === undefined ? undefined : { userId: user })
export const mydynamic = (pageSize: number, user?: string) =>
  $http.get<Rows<Post>>(`${DYNAMIC}/mydynamic`, { userId: user, pageNum: 1, pageSize })
export const mydynamicInteract = (size: number) =>
  $http.get<Rows<Interaction>>(`${DYNAMIC}/mydynamicInteract${grown(size)}`)

export type LetterKind = 'like' | 'comment'
export const noread = (kind: LetterKind) =>
  $http.get<{ data?: number }>(`${DYNAMIC}/noread/${kind}`, {}, { quiet: true })
export const clearNoread = (kind: LetterKind) => $http.get(`${DYNAMIC}/clearNoread/${kind}`, {}, { quiet: true })
const noticeLists = { like: 'likelist', comment: 'commentList' }
export const getNotices = (kind: LetterKind, size: number) =>
  $http.get<Rows<Notice>>(`${DYNAMIC}/${noticeLists[kind]}${grown(size)}`)

/** `interact` deletes one of the user's comments. The pages tell of a failure in their own words. */
export const deleteTimeline = (id: number, action?: 'interact') =>
  $http.post('/services/api/delete_my_timeline/', { id, action })
const RECRUIT = '/services/api/company_recruit/'
export const getRecruits = (user: number | string, ordering: string, limit: number, offset?: number) =>
  $http.get<{ results?: Recruit[]; count?: number }>(RECRUIT, {
    recruit_type: 'social',
    status: 1,
    limit,
    offset,
    ordering,
    user,
  })
export const deleteRecruit = (id: number) => $http.delete(`${RECRUIT}${id}/`)
export const getIsCompanyOf = (user_id: string) =>
  $http.post<{ data?: { is_company?: boolean } }>('/services/api/get_is_company/', { user_id }, { quiet: true })

export const myToFans = (name: string, size: number) =>
  $http.post<Rows<UserRecord>>(`${DYNAMIC}/myToFans${grown(size)}`, { name })
export const fanstome = (size: number) => $http.get<Rows<UserRecord>>(`${DYNAMIC}/fanstome${grown(size)}`)
export const myfanssearch = (name: string) =>
  $http.post<Rows<UserRecord>>(`${DYNAMIC}/myfanssearch?name=${encodeURIComponent(name)}`, {})

export const maidanSearchAll = (content: string, size: number) =>
  $http.post<Rows<Post>>(`${FOUND}/maidanSearchAll${grown(size)}`, { content })
export const maidanSearchUser = (name: string, size: number) =>
  $http.post<Rows<FoundUser>>(`${FOUND}/maidanSearchUser${grown(size)}`, { name })

export const videoIdList = (videoType: string) =>
  $http.get<{ data?: (number | string)[] }>(`${FOUND}/videoIdList/${videoType}`)
export const videoInfoById = (id: number | string, options?: CallOptions) =>
  $http.get<{ data?: VideoRecord }>(`${FOUND}/videoInfoById/${id}`, {}, options)
export const submitViewCount = (id: number | string) =>
  $http.post(`${FOUND}/submitViewCount/${id}`, {}, { quiet: true })
/** A like for a video can't be withdrawn. */
export const submitFansVideo = (id: number) => $http.post(`${FOUND}/submitFansVideo/${id}`, {})
