/**
 * Unpacks an archive into a folder. A worker, because only here every browser can write files,
 * and because unpacking would hold up the page.
 */
import { unzipSync } from 'fflate'

export interface Unpacking {
  archive: ArrayBuffer
  /** Names of the folder's path below the documents folder */
  folder: string[]
}

/** An archive comes from outside: a name must not lead out of its folder. */
function parts(name: string): string[] {
  const names = name.split(/[\\/]/).filter((part) => part && part !== '.')
  if (names.includes('..') || /^([\\/]|[a-z]:)/i.test(name)) throw new Error(`压缩包内文件名有误：${name}`)
  return names
}

async function unpack({ archive, folder }: Unpacking): Promise<string[]> {
  const entries = Object.entries(unzipSync(new Uint8Array(archive))).filter(([name]) => !name.endsWith('/'))
  const files = entries.map(([name, content]) => ({ path: parts(name), content }))
  const enter = async (path: string[]) => {
    let at = await navigator.storage.getDirectory()
    for (const name of ['documents', ...folder, ...path]) at = await at.getDirectoryHandle(name, { create: true })
    return at
  }
  const added: (() => Promise<void>)[] = []
  try {
    for (const { path, content } of files) {
      const name = path.at(-1) ?? ''
      const directory = await enter(path.slice(0, -1))
      const file = await directory.getFileHandle(name, { create: true })
      const access = await file.createSyncAccessHandle()
      const size = access.getSize()
      if (!size) added.push(() => directory.removeEntry(name))
      try {
        // takes its room first: on a full phone the file that is there stays whole
        access.truncate(Math.max(size, content.length))
        if (access.write(content, { at: 0 }) !== content.length) throw new Error('存储空间不足')
        access.truncate(content.length)
      } finally {
        access.close()
      }
    }
  } catch (error) {
    // a part of an archive must not take the last room on the phone
    for (const remove of added) await remove()
    throw error
  }
  return files.map(({ path }) => path.join('/'))
}

self.onmessage = async ({ data }: MessageEvent<Unpacking>) => {
  try {
    self.postMessage({ names: await unpack(data) })
  } catch (error) {
    self.postMessage({ error: error instanceof Error ? error.message : String(error) })
  }
}
