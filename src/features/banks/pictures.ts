/** The pictures of all banks. Each package has a folder of its own: an update never touches those in use. */
import { listFolder, removeFile } from '@/platform/files'
import { saved } from '@/platform/storage'
import { getSavedBanks, getSelectedBank } from './bankList'
import type { BankRecord } from './types'

export const PICTURES = '_doc/question_images'

/** The current bank's record may be older than that in the list, and so are the questions it goes with. */
const imageMaps = (): BankRecord['imageMap'][] =>
  [getSelectedBank(), ...getSavedBanks()].map((bank) => bank?.imageMap ?? {})

/** Where a picture lies: with the current bank, with another one, or beside their folders as in earlier versions. */
export const findPicture = (name: string): string =>
  imageMaps().find((map) => map[name])?.[name] ?? `${PICTURES}/${name}`

/** Removes what no bank names: replaced by an update, or left by one that was cut off or by a wipe. */
export async function sweepPictures(): Promise<void> {
  // after a restart the phone has the records that it kept, and those name their pictures
  if (!(await saved())) return
  const entryOf = (path: string) => path.split('/', 3).join('/')
  const used = new Set(imageMaps().flatMap((map) => Object.values(map).map(entryOf)))
  const left = (await listFolder(PICTURES)).filter((path) => !used.has(path))
  // what stays behind costs space, no more
  for (const path of left) await removeFile(path).catch((error) => console.error('pictures not removed', path, error))
}
