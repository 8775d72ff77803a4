import { $http } from '@/common/ajax'
import { readList } from '@/common/listReply'
import { $once } from '@/common/once'
import { ownId } from '@/common/session'

export const getLetter = (user: string | number) =>
  $http.get<{ results?: { signature: string; sign_date: string }[] }>(
    '/services/api/credit_commitment_letter_signature/',
    {
      user,
    },
  )

/** Nobody signs it twice. */
export const signLetter = (signature: string) =>
  $once.post<{ data?: { sign_date: string } }>(
    '/services/api/submit_credit_signature/',
    { signature },
    { isDone: async () => readList(await getLetter(ownId())).rows[0] },
  )
