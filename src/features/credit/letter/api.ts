import { $http } from '@/common/ajax'

export const getLetter = (user: string | number) =>
  $http.get<{ results?: { signature: string; sign_date: string }[] }>(
    '/services/api/credit_commitment_letter_signature/',
    {
      user,
    },
  )

export const signLetter = (signature: string) =>
  $http.post<{ data?: { sign_date: string } }>('/services/api/submit_credit_signature/', { signature })
