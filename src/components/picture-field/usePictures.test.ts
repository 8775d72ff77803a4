import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { uploadPicture } from '@/common/uploadPicture'
import { toast } from '@/platform/toast'
import { usePictures } from './usePictures'

vi.mock('@/platform/toast')
vi.mock('@/common/uploadPicture', () => ({ uploadPicture: vi.fn() }))

/** The uploads that run, by file name, to be ended by the test. */
const running = new Map<string, (address?: string) => void>()
vi.mocked(uploadPicture).mockImplementation(
  ({ name }) => new Promise((resolve) => running.set(name, (address) => running.delete(name) && resolve(address))),
)
const runs = (...names: string[]) => vi.waitFor(() => expect([...running.keys()].sort()).toEqual(names), 4000)
const end = (name: string, address?: string) => running.get(name)?.(address)

async function picture(name: string, width = 20, height = 10): Promise<File> {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')
  return new File([await canvas.convertToBlob()], name, { type: 'image/png' })
}

let scope = effectScope()
afterEach(() => {
  scope.stop()
  running.clear()
})

async function chosen(...names: string[]) {
  scope = effectScope()
  const changed = vi.fn()
  const field = scope.run(() => usePictures({ limit: 9, target: 'common' }, changed)) as ReturnType<typeof usePictures>
  field.add(await Promise.all(names.map((name) => picture(name))))
  return { field, changed }
}

test('two at a time, the addresses in the order chosen, a removed picture in neither', async () => {
  const { field, changed } = await chosen('a', 'b', 'c', 'd')
  await runs('a', 'b')
  const settled = field.settled()
  end('b', '/b')
  await runs('a', 'c')
  const [, , third] = field.pictures
  if (third) field.remove(third)
  end('c', '/c')
  await runs('a', 'd')
  end('d', '/d')
  end('a', '/a')
  expect(await settled).toEqual(['/a', '/b', '/d'])
  expect(changed).toHaveBeenLastCalledWith(['/a', '/b', '/d'])
})

test('what failed is sent again before the form, and alone', async () => {
  const { field } = await chosen('a', 'b')
  await runs('a', 'b')
  end('a')
  end('b', '/b')
  await runs()
  const again = field.settled()
  await runs('a')
  end('a')
  expect(await again).toBeUndefined()
  const third = field.settled()
  await runs('a')
  end('a', '/a')
  expect(await third).toEqual(['/a', '/b'])
})

test('a form is not sent without its pictures when the user leaves, who is told so', async () => {
  const { field } = await chosen('a')
  await runs('a')
  const settled = field.settled()
  expect(toast).not.toHaveBeenCalled()
  scope.stop()
  expect(await settled).toBeUndefined()
  expect(toast).toHaveBeenCalledOnce()
})

test('a large picture is sent small, whatever its name says', async () => {
  const { field } = await chosen()
  field.add([await picture('photo.heic', 4000, 1000)])
  await runs('photo.jpg')
  const sent = await createImageBitmap(vi.mocked(uploadPicture).mock.lastCall?.[0] as File)
  expect([sent.width, sent.height]).toEqual([1600, 400])
})
