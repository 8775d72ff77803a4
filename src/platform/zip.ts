/** Reads zip archives entry by entry, by the directory at their end. What doesn't keep its promises is refused. */
export interface ZipEntry {
  name: string
  /** Bytes that it unpacks to */
  size: number
  /** Fails when it unpacks to more, to less, or to something else than was packed */
  content(): Promise<Uint8Array<ArrayBuffer>>
}

const STORED = 0
const DEFLATED = 8
const END = 0x06054b50
const END_SIZE = 22
const ENTRY = 0x02014b50

const damaged = () => new Error('压缩包已损坏')

const sums = Uint32Array.from({ length: 256 }, (_, byte) => {
  let sum = byte
  for (let bit = 0; bit < 8; bit++) sum = sum & 1 ? (sum >>> 1) ^ 0xedb88320 : sum >>> 1
  return sum
})
function checkSum(bytes: Uint8Array): number {
  let sum = -1
  for (const byte of bytes) sum = (sums[(sum ^ byte) & 0xff] as number) ^ (sum >>> 8)
  return ~sum >>> 0
}

/** Stops at the first byte too many, however much more there would be. */
async function inflate(packed: Uint8Array<ArrayBuffer>, size: number): Promise<Uint8Array<ArrayBuffer>> {
  const content = new Uint8Array(size)
  const reader = new Blob([packed]).stream().pipeThrough(new DecompressionStream('deflate-raw')).getReader()
  for (let at = 0; ; ) {
    const { done, value } = await reader.read()
    if (done) return content
    if (at + value.length > size) {
      await reader.cancel()
      throw damaged()
    }
    content.set(value, at)
    at += value.length
  }
}

export function zipEntries(archive: ArrayBuffer): ZipEntry[] {
  const view = new DataView(archive)
  const two = (at: number) => view.getUint16(at, true)
  const four = (at: number) => view.getUint32(at, true)

  let end = archive.byteLength - END_SIZE
  while (end >= 0 && four(end) !== END) end--
  if (end < 0) throw damaged()
  const entries: ZipEntry[] = []
  for (let count = two(end + 10), at = four(end + 16); count > 0; count--) {
    if (at + 46 > end || four(at) !== ENTRY) throw damaged()
    const [method, sum, packed, size, start] = [
      two(at + 10),
      four(at + 16),
      four(at + 20),
      four(at + 24),
      four(at + 42),
    ]
    const name = new Uint8Array(archive, at + 46, two(at + 28))
    entries.push({
      // in UTF-8, whether or not the archive says so
      name: new TextDecoder().decode(name),
      size,
      async content() {
        const from = start + 30 + two(start + 26) + two(start + 28)
        const bytes = new Uint8Array(archive, from, packed)
        if (method !== STORED && method !== DEFLATED) throw damaged()
        const content = method === STORED ? bytes : await inflate(bytes, size)
        if (content.length !== size || checkSum(content) !== sum) throw damaged()
        return content
      },
    })
    at += 46 + two(at + 28) + two(at + 30) + two(at + 32)
  }
  return entries
}
