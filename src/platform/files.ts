/**
 * The app's private documents folder. Paths are the app's own: `_doc/images/a.png`;
 * the folder's name at their head may be left out.
 */
const names = (path: string) => path.split('/').filter((name) => name && name !== '_doc' && name !== '.')

async function folderOf(path: string): Promise<{ folder: FileSystemDirectoryHandle; name: string }> {
  const parts = names(path)
  const name = parts.pop()
  if (!name || parts.includes('..') || name === '..') throw new Error(`no file path: ${path}`)
  const root = await navigator.storage.getDirectory()
  let folder = await root.getDirectoryHandle('documents', { create: true })
  for (const part of parts) folder = await folder.getDirectoryHandle(part)
  return { folder, name }
}

/** Removes a file, or a folder with all that is in it. Fails where there is none. */
export async function removeFile(path: string): Promise<void> {
  const { folder, name } = await folderOf(path)
  await folder.removeEntry(name, { recursive: true })
}

/** An address under which the page can show a file, until it is given back. Fails where there is no such file. */
export async function fileAddress(path: string): Promise<string> {
  const { folder, name } = await folderOf(path)
  const file = await folder.getFileHandle(name)
  return URL.createObjectURL(await file.getFile())
}

export const releaseAddress = (address: string): void => URL.revokeObjectURL(address)

/** Unpacks an archive into a folder of its own, made anew; gives the paths of its files. Whole or not at all. */
export async function unpack(archive: Blob, folder: string): Promise<string[]> {
  const worker = new Worker(new URL('./files.worker.ts', import.meta.url), { type: 'module' })
  try {
    const content = await archive.arrayBuffer()
    const unpacked = await new Promise<string[]>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<{ names?: string[]; error?: string }>) => {
        if (data.names) resolve(data.names)
        else reject(new Error(data.error))
      }
      worker.onerror = ({ message }) => reject(new Error(message))
      worker.postMessage({ archive: content, folder: names(folder) }, [content])
    })
    return unpacked.map((name) => ['_doc', ...names(folder), name].join('/'))
  } finally {
    worker.terminate()
  }
}

/** The paths of what lies directly in a folder, files and folders; none where there is no such folder. */
export async function listFolder(path: string): Promise<string[]> {
  const { folder, name } = await folderOf(path)
  const found: string[] = []
  const listed = await folder.getDirectoryHandle(name).catch(() => undefined)
  for await (const entry of listed?.keys() ?? []) found.push(`${path}/${entry}`)
  return found
}

/** The paths of all files, those in subfolders included. */
export async function listFiles(): Promise<string[]> {
  const found: string[] = []
  const walk = async (folder: FileSystemDirectoryHandle, at: string) => {
    for await (const [name, entry] of folder.entries()) {
      if (entry instanceof FileSystemDirectoryHandle) await walk(entry, `${at}${name}/`)
      else found.push(`${at}${name}`)
    }
  }
  const root = await navigator.storage.getDirectory()
  await walk(await root.getDirectoryHandle('documents', { create: true }), '_doc/')
  return found
}
