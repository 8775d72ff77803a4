import { strToU8, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { listFiles, removeFile, unpack } from './files'

const archive = (files: Record<string, string>) =>
  new Blob([
    zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)]))) as BlobPart,
  ])

/** Other tests have files of their own. */
const unpacked = async () => (await listFiles()).filter((path) => !path.startsWith('_doc/question_images')).sort()

test('an archive is unpacked into its folder, over what was there, and removed with it', async () => {
  await unpack(archive({ 'a.png': 'a much longer old content', 'b/c.png': 'c' }), '_doc/images')
  expect(await unpack(archive({ 'a.png': 'new' }), '_doc/images')).toEqual(['_doc/images/a.png'])
  expect(await unpacked()).toEqual(['_doc/images/a.png', '_doc/images/b/c.png'])
  const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('documents')
  const images = await folder.getDirectoryHandle('images')
  expect(await (await (await images.getFileHandle('a.png')).getFile()).text()).toBe('new')
  await removeFile('_doc/images')
  expect(await unpacked()).toEqual([])
})

test('a damaged archive, and names that lead out of their folder, write nothing', async () => {
  await expect(unpack(new Blob(['no archive']), '_doc/images')).rejects.toThrow()
  for (const name of ['../escaped.png', '/root.png', 'a/../../b.png', 'c:\\d.png', '..\\e.png']) {
    await expect(unpack(archive({ 'fine.png': 'x', [name]: 'y' }), '_doc/images')).rejects.toThrow('文件名有误')
  }
  expect(await unpacked()).toEqual([])
  await expect(removeFile('_doc/../app')).rejects.toThrow()
})
