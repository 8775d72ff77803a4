/** The answers come from an outside service. Its names become the app's, and what it says of its source files goes. */

/** The end of a file's name, with the number of its part where it has one; quotes may close behind it */
const FILE_END = /(?:_[1-5])?\.(?:docx|doc |pdf)/
const AFTER_FILE = `(?<=\\.(?:docx?|pdf)[》”」"\\s]?)`

/** In this order: some apply to what the ones before have made. */
const replacements: [RegExp, string][] = [
  [/讯飞/g, 'Kelvaro'],
  [/星火/g, 'OrsilaAI'],
  [/由科大Kelvaro构建/g, '航运百科全书'],
  [/科大/g, ''],
  [/文档中提到的内容：?/g, ''],
  [/根据提供的文档内容，/g, ''],
  // ordinary sentences have these words, too: "SOLAS公约中的规定，…"
  [new RegExp(`${AFTER_FILE}(?:中的描述，|中提到，|中的内容，|中提到的内容：|中的信息，|中的规定，)`, 'g'), '教材'],
  // two of them would strike through what stands between
  [/~/g, '～'],
  [new RegExp(FILE_END, 'g'), ''],
]

export const replaceNames = (answer: string): string =>
  replacements.reduce((text, [found, replacement]) => text.replace(found, replacement), answer)
