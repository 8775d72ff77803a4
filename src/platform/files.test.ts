import { strToU8, zipSync } from 'fflate'
import { expect, test, vi } from 'vitest'
import { listFiles, removeFile, unpack } from './files'

const zip = (files: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])))
const archive = (files: Record<string, string>) => new Blob([zip(files) as BlobPart])

/** Other tests have files of their own. */
const unpacked = async () => (await listFiles()).filter((path) => !path.startsWith('_doc/question_images')).sort()

test('an archive is unpacked into a folder of its own, without the names that lead out of it', async () => {
  const unsafe = ['../escaped.png', '/root.png', 'a/../../b.png', 'c:\\d.png', '..\\e.png']
  const files = {
    'a.png': 'old',
    'b/c/d.png': 'x'.repeat(100_000),
    ...Object.fromEntries(unsafe.map((name) => [name, 'y'])),
  }
  await unpack(archive(files), '_doc/images')
  expect(await unpacked()).toEqual(['_doc/images/a.png', '_doc/images/b/c/d.png'])

  expect(await unpack(archive({ 'a.png': 'new' }), '_doc/images')).toEqual(['_doc/images/a.png'])
  expect(await unpacked()).toEqual(['_doc/images/a.png'])
  const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('documents')
  const images = await folder.getDirectoryHandle('images')
  expect(await (await (await images.getFileHandle('a.png')).getFile()).text()).toBe('new')
  await removeFile('_doc/images')
  await expect(removeFile('_doc/../app')).rejects.toThrow()
})

/** The archive's last entry, as its directory describes it, with one number changed. */
function lying(at: number, value: number) {
  const bytes = zip({ 'fine.png': 'x', 'z.png': 'z'.repeat(2_000_000) })
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
  let entry = bytes.length - 22
  while (view.getUint32(entry, true) !== 0x02014b50) entry--
  view.setUint32(entry + at, value, true)
  return new Blob([bytes as BlobPart])
}

test.each([
  ['that is none', new Blob(['no archive'])],
  ['with a wrong sum', lying(16, 1)],
  ['that unpacks to more than it promises', lying(24, 1000)],
  ['that promises gigabytes', lying(24, 0xf0000000)],
])('an archive %s leaves nothing', async (_, damaged) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await expect(unpack(damaged, '_doc/images')).rejects.toThrow('压缩包')
  expect(await unpacked()).toEqual([])
})
