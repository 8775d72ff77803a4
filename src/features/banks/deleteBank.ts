/** Takes one bank off the phone, with the user's records for it. What other banks need stays. */
import { paperKeys } from '@/common/paperStorage'
import { removeFile } from '@/platform/files'
import { untilLeft } from '@/platform/pageStack'
import { removeStorage } from '@/platform/storage'
import { whileLoading } from '@/platform/toast'
import { $store, type BankIds, bankGroup } from '@/store'
import { cleanGlobalLists, forgetSelectedBank, getSavedBanks, isSameBank, isSelected } from './bankList'
import { installJob, stopInstalling } from './installBank'
import { forgetQuestionIds } from './questionIds'
import type { BankRecord } from './types'

/** The pictures of all banks lie in one folder. */
const deleteAllDownloadedFiles = () =>
  // there is none where no bank had pictures; and what stays behind costs space, no more
  removeFile('_doc/question_images').catch((error) => console.log('pictures not removed', String(error)))

/** Fails, and leaves the bank in the list, when its rows can't be removed. */
export async function deleteBank(bank: BankRecord): Promise<void> {
  const left = untilLeft()
  const id = String(bank.contentsId).trim()
  const arriving = installJob.downloadFlag === 'down' ? installJob.order : undefined
  // an update under way would bring the bank back
  if (isSameBank(arriving, id)) stopInstalling()
  const others = [...getSavedBanks(), ...(arriving ? [arriving] : [])].filter((other) => !isSameBank(other, id))

  // both halves of a two-part bank may have been downloaded: they read the same rows
  const rowsOf = (other: BankIds) => bankGroup(other).join()
  if (!others.some((other) => rowsOf(other) === rowsOf(bank))) {
    await $store.needDel(bankGroup(bank))
    forgetQuestionIds(bankGroup(bank))
  }
  cleanGlobalLists(id)
  if (isSelected(id)) forgetSelectedBank()
  for (const key of paperKeys(id)) removeStorage(key)
  if (!others.length) await whileLoading('正在清理文件...', deleteAllDownloadedFiles, { left })
}
