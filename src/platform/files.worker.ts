/**
 * Unpacks an archive into a new folder. A worker, because only here every browser can write files,
 * and because unpacking would hold up the page.
 */
import { type ZipEntry, zipEntries } from './zip'

interface Unpacking {
  archive: ArrayBuffer
  /** Names of the folder's path below the documents folder */
  folder: string[]
}

/** Bytes. No package of pictures comes near it; one that does would fill the phone */
const MOST = 2 ** 30
const AT_ONCE = 8

/** An archive comes from outside: a name that leads out of its folder has no path. */
function pathOf(name: string): string[] | undefined {
  const names = name.split(/[\\/]/).filter((part) => part && part !== '.')
  return names.includes('..') || /^([\\/]|[a-z]:)/i.test(name) ? undefined : names
}

async function write(folder: FileSystemDirectoryHandle, name: string, content: Uint8Array<ArrayBuffer>) {
  const file = await folder.getFileHandle(name, { create: true })
  const access = await file.createSyncAccessHandle()
  try {
    if (access.write(content) !== content.length) throw new Error('存储空间不足')
  } finally {
    access.close()
  }
}

async function unpack({ archive, folder }: Unpacking): Promise<string[]> {
  const files = new Map<string, ZipEntry>()
  for (const entry of zipEntries(archive)) {
    const path = pathOf(entry.name)
    if (path?.length && !/[\\/]$/.test(entry.name)) files.set(path.join('/'), entry)
    else if (!path) console.error('archive: left out', entry.name)
  }
  const entries = [...files]
  if (entries.reduce((sum, [, { size }]) => sum + size, 0) > MOST) throw new Error('压缩包过大')

  const name = folder.at(-1) ?? ''
  let parent = await (await navigator.storage.getDirectory()).getDirectoryHandle('documents', { create: true })
  for (const part of folder.slice(0, -1)) parent = await parent.getDirectoryHandle(part, { create: true })
  // of an earlier try that was cut off
  await parent.removeEntry(name, { recursive: true }).catch(() => {})

  const folders = new Map([['', parent.getDirectoryHandle(name, { create: true })]])
  const enter = (path: string): Promise<FileSystemDirectoryHandle> => {
    const cut = path.lastIndexOf('/')
    const known =
      folders.get(path) ??
      enter(path.slice(0, Math.max(0, cut))).then((at) => at.getDirectoryHandle(path.slice(cut + 1), { create: true }))
    folders.set(path, known)
    return known
  }
  let next = 0
  const work = async () => {
    for (let file = entries[next++]; file; file = entries[next++]) {
      const [path, entry] = file
      const cut = path.lastIndexOf('/')
      await write(await enter(path.slice(0, Math.max(0, cut))), path.slice(cut + 1), await entry.content())
    }
  }
  const stop = (reason: unknown) => {
    next = entries.length
    throw reason
  }
  const ends = await Promise.allSettled(Array.from({ length: AT_ONCE }, () => work().catch(stop)))
  const failed = ends.find((end) => end.status === 'rejected')
  if (failed) {
    // a part of an archive must not take the last room on the phone
    await parent.removeEntry(name, { recursive: true })
    throw failed.reason
  }
  return entries.map(([path]) => path)
}

self.onmessage = async ({ data }: MessageEvent<Unpacking>) => {
  try {
    self.postMessage({ names: await unpack(data) })
  } catch (error) {
    self.postMessage({ error: error instanceof Error ? error.message : String(error) })
  }
}
