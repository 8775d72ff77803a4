import { $http } from '@/common/ajax'
import { $once } from '@/common/once'

interface Correction {
  question?: string
  correct_type: string
  desc: string
  /** Addresses joined by commas */
  pics: string
}
export const sendCorrection = (correction: Correction) =>
  $once.post('/services/api/user_question_correction/', correction)

/** Of the questions that all users answered wrong most often; shown as it comes */
export const getWeek = (bank: string) =>
  $http.get<{ data?: { startTime: string; endTime: string } }>(`/question/wrongTopicExcessive/${bank}`)
export const countWeekPractice = () => $http.get('/question/updateTop200TestCount', undefined, { quiet: true })

export interface Article {
  id: number
  title: string
  /** HTML */
  subTitle?: string
  /** Texts joined by commas */
  keyword?: string
  label?: string
  browseCount?: number
  likeCount?: number
}
type Articles = Promise<{ code?: number | string; data?: Article[] }>

export const getLinkedArticles = (question: string): Articles =>
  $http.get(`/question/selectRecommendKnowledge/${question}`)
export const getArticlesAbout = (content: string): Articles =>
  $http.post('/question/selectInterestKnowledge', { content })
export const findArticles = (content: string): Articles => $http.post('/question/selectLinkKnowledge', { content })
/** Asks the editors to link an article to the question. */
export const requestLink = (question: number | string, articleId: number) =>
  $once.post('/question/submitLinkKnowledge', { id: question, articleId })

/** Questions about one text or chart after the other */
export interface RelatedSet {
  id: number
  name: string
  qnum: number
  answerNum: number
}
export const getRelatedSets = () => $http.get<{ data?: RelatedSet[] }>('/question/selectLinkQuestionTypeList')

/** What several questions are about; the title is HTML */
export interface Material {
  id: number
  title: string
}
export interface RelatedQuestion {
  id: number
  title: string
  /** JSON text of the texts by letter */
  option: string
  rightkey: string
  analysis?: string
}
export const getMaterials = (set: number) =>
  $http.get<{ data?: Material[] }>(`/question/selectLinkQuestionBeforeList/${set}/0`)
export const getRelatedQuestions = (material: number) =>
  $http.post<{ data?: { results?: RelatedQuestion[] } }>('/services/api/get_link_question_list/', {
    content_id: material,
  })
export const resetRelatedSet = (set: number | string) =>
  $http.post('/school/english/resetHearingTest', { contentsId: set }, { patience: 15_000 })
