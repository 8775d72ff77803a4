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
