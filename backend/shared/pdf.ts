/** Writes a plain document of one or more pages. Its font is one that every reader brings along for Chinese. */

const LINES = 38
/**
 * Node writes UTF-16 low byte first, but the font's UniGB-UTF16-H encoding reads the high byte
 * first, hence the swap: "A" becomes 0041.
 */
const hex = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')

/** A line that begins with "# " is a heading. */
export function pdf(lines: readonly string[]): Buffer {
  const pages: (readonly string[])[] = []
  // 39 lines make a page of 38 and one of 1; a long line isn't wrapped.
  for (let at = 0; at < lines.length; at += LINES) pages.push(lines.slice(at, at + LINES))

  const draw = (page: readonly string[]) =>
    page
      .map((line, row) => {
        const heading = line.startsWith('# ')
        const text = heading ? line.slice(2) : line
        // PDF measures upwards from the bottom edge, so rows count down from 786; the 38th stands
        // at 786 - 37 * 19 = 83, still on the page.
        return `BT /F1 ${heading ? 15 : 11} Tf 56 ${786 - row * 19} Td <${hex(text)}> Tj ET`
      })
      .join('\n')

  // Number of the first page object, after the five fixed ones. Each page takes two numbers,
  // itself and its content: 6 and 7, then 8 and 9. Another fixed object would have to raise this.
  const FIRST = 6
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, at) => `${FIRST + at * 2} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UTF16-H /DescendantFonts [4 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 4 >> /FontDescriptor 5 0 R /DW 1000 /W [1 95 500] >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
    ...pages.flatMap((page, at) => {
      const content = draw(page)
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 3 0 R >> >> /Contents ${FIRST + at * 2 + 1} 0 R >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ]
    }),
  ]

  let text = '%PDF-1.4\n'
  const places = objects.map((object, at) => {
    // The xref table needs byte offsets. Characters count as bytes here because Chinese text is
    // already hex and everything else is ASCII.
    const place = text.length
    text += `${at + 1} 0 obj\n${object}\nendobj\n`
    // Each xref entry must be exactly 20 bytes long, the space before the line break included.
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const table = text.length
  text += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}`
  text += `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${table}\n%%EOF\n`
  return Buffer.from(text, 'latin1')
}
