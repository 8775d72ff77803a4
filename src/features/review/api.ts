import { $http } from '@/common/ajax'

interface Correction {
  question?: string
  correct_type: string
  desc: string
  /** Addresses joined by commas */
  pics: string
}
export const sendCorrection = (correction: Correction) =>
  $http.post('/services/api/user_question_correction/', correction)
