import { $http } from '@/common/ajax'
import { createOnce } from '@/common/createOnce'
import { readList } from '@/common/listReply'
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
  createOnce<{ data?: { sign_date: string } }>(
    '/services/api/submit_credit_signature/',
    { signature },
    { newest: 0, find: async () => readList(await getLetter(ownId())).rows[0] },
  )
