/*
 * Makes small sample files in memory, namely PDF, word processor, CSV, WAV and spreadsheet files,
 * and draws SVG pictures to stand for such files. The document formats are written by hand as
 * strings, and the two office formats are then zipped part by part with shared escaping. Only the
 * film is read from disk, by a path relative to the working directory, so the process has to start
 * at the root of the repository.
 */
import { readFileSync } from 'node:fs'
import { strToU8, zipSync } from 'fflate'

type Bytes = Uint8Array<ArrayBuffer>

/**
 * Title and lines go into PDF strings unescaped, so they need plain ASCII without backslashes or
 * unpaired parentheses.
 */
export type Sheet = { title: string; lines: string[] }

/** Pages of plain text, written out as the format is. */
export function pdfOf(pages: Sheet[]): Bytes {
  // Lines start at 660 and go down by 28, so the 24th stands at 660 - 23 * 28 = 16 and a 25th
  // would fall below the page.
  const contents = pages.map(({ title, lines }) => {
    const text = lines.map((line, index) => `BT /F1 14 Tf 72 ${660 - index * 28} Td (${line}) Tj ET`).join('\n')
    return `BT /F1 28 Tf 72 730 Td (${title}) Tj ET\n${text}`
  })
  // An object's number is its position in this list, counted from 1. Catalog, page tree and font
  // take 1 to 3; page `index` is 4 + 2 * index and its content 5 + 2 * index, so the second page
  // is 6 with content 7. Anything inserted before the pages shifts these references.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${4 + index * 2} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
    ...contents.flatMap((content, index) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents ${5 + index * 2} 0 R /Resources << /Font << /F1 3 0 R >> >> >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    ]),
  ]
  let file = '%PDF-1.4\n'
  // The offset is taken before the object is appended, so the first one is 9, the length of the
  // header line. Offsets count characters, which equal bytes only in ASCII. Ten digits and the
  // space before the line break give each entry the 20 bytes that the format demands.
  const places = objects.map((object, index) => {
    const place = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  // One more than the objects, for the free entry 0 that opens the table. Three pages make 9
  // objects and a count of 10.
  const count = objects.length + 1
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${places.join('')}`
  // `file` still ends with the last object, so its length is exactly where the table begins.
  return strToU8(`${file}${table}trailer << /Size ${count} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF`)
}

const firing = [
  'Fire slowly up to 600 degrees, then wait for the cones.',
  'Keep the vents open until the water is gone.',
  'Never open the door above 120 degrees.',
  'Write each firing into the log.',
]

export const manualPdf = (): Bytes =>
  pdfOf(['Kiln manual', 'Before each firing', 'When the alarm rings'].map((title) => ({ title, lines: firing })))

/**
 * Also the stem of the content type of the main part, which adds `.main+xml`.
 */
export const wordType = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'

export const shootPlan = (): Bytes =>
  wordFile([
    'Shoot plan, autumn',
    'Monday: bottles and vases on the grey cloth.',
    'Tuesday: the long table in the shop.',
  ])

/**
 * The ampersand goes first; the other way round, the one in a fresh `&lt;` would be escaped again.
 * Quotes stay as they are, so this serves element text and not attributes.
 */
const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** A file of a word processor with these paragraphs. */
export function wordFile(texts: string[]): Bytes {
  const paragraphs = texts.map((text) => `<w:p><w:r><w:t>${escaped(text)}</w:t></w:r></w:p>`).join('')
  const office = 'http://schemas.openxmlformats.org'
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>'
  // A reader starts at `_rels/.rels`, which leads to the document, and looks up the type of each
  // part in `[Content_Types].xml`. Path, target and part name must agree.
  const parts = {
    '[Content_Types].xml': `${head}<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="${wordType}.main+xml"/></Types>`,
    '_rels/.rels': `${head}<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" Type="${office}/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/></Relationships>`,
    'word/document.xml': `${head}<w:document xmlns:w="${office}/wordprocessingml/2006/main"><w:body>${paragraphs}</w:body></w:document>`,
  }
  return zipSync(Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)])))
}

/** Sixty firings of three kilns. */
export function firingLog(): Bytes {
  // Values follow from the index, so each run gives the same table. Index 5 gives `6,Kiln 3,Cone
  // 8,1255,10`. No field holds a comma, so none needs quotes.
  const rows = Array.from({ length: 60 }, (_, index) => {
    const kiln = (index % 3) + 1
    return [
      index + 1,
      `Kiln ${kiln}`,
      kiln === 3 ? 'Cone 8' : 'Cone 6',
      1220 + ((index * 7) % 40),
      9 + (index % 4),
    ].join()
  })
  return strToU8(['Firing,Kiln,Cone,Highest temperature,Hours', ...rows].join('\n'))
}

/** Three beeps. */
export function kilnAlarm(): Bytes {
  const rate = 8000
  // Two seconds fall into six slots of a third of a second, and the even ones sound. Samples are
  // unsigned bytes with silence at 128, so the tone of 880 Hz swings between 68 and 188.
  const samples = Uint8Array.from({ length: rate * 2 }, (_, at) => {
    const isOn = Math.floor(at / (rate / 3)) % 2 === 0
    return 128 + (isOn ? 60 * Math.sin((at / rate) * 880 * 2 * Math.PI) : 0)
  })
  const file = new Uint8Array(44 + samples.length)
  const head = new DataView(file.buffer)
  // The four spaces keep room for the size written next, so this text has to be set before it.
  file.set(strToU8('RIFF    WAVEfmt '))
  // The size leaves out the first 8 bytes: 44 + 16000 - 8 = 16036. WAV numbers are little-endian,
  // hence `true` throughout.
  head.setUint32(4, 36 + samples.length, true)
  head.setUint32(16, 16, true)
  head.setUint16(20, 1, true)
  head.setUint16(22, 1, true)
  head.setUint32(24, rate, true)
  // Bytes per second equal the rate, as a sample is one channel of one byte. Another depth or
  // channel count changes this field and the two after it.
  head.setUint32(28, rate, true)
  head.setUint16(32, 1, true)
  head.setUint16(34, 8, true)
  file.set(strToU8('data'), 36)
  head.setUint32(40, samples.length, true)
  file.set(samples, 44)
  return file
}

/** Drawn and filmed for this sample. */
export const glazingFilm = (): Bytes => new Uint8Array(readFileSync('backend/sample/files/assets/glazing.webm'))

const drawing = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`

/** What the first page looks like from afar. */
export function sheetPicture(accent: string, isTable = false): string {
  // The rows run from 130 to 130 + 13 * 46 = 728, inside the 800 of the sheet. Each fourth line of
  // text is short, like the end of a paragraph.
  const rows = Array.from({ length: 14 }, (_, index) => {
    const y = 130 + index * 46
    if (isTable) return `<path fill="#c9ced6" d="M60 ${y}h120v8H60zM240 ${y}h120v8H240zM420 ${y}h120v8H420z"/>`
    return `<path fill="#c9ced6" d="M60 ${y}h${index % 4 === 3 ? 260 : 480}v8H60z"/>`
  })
  return drawing(
    600,
    800,
    `<path fill="#fff" d="M0 0h600v800H0z"/><path fill="${accent}" d="M60 60h240v22H60z"/>${rows.join('')}`,
  )
}

export const filmPicture = (): string =>
  drawing(
    640,
    360,
    '<path fill="#24453c" d="M0 0h640v360H0z"/><path fill="#1b332d" d="M0 290h640v70H0z"/><ellipse cx="320" cy="300" rx="190" ry="34" fill="#9fb8b2"/><path fill="#b8563a" d="M210 130c10 110 60 130 80 130h60c20 0 70-20 80-130z"/>',
  )

export function soundPicture(): string {
  // Seven tall bars and seven low ones take turns, so 40 bars show three loud groups. Bar 1 is 90
  // + 37 = 127 tall and starts at (320 - 127) / 2 = 96.5, which centres it.
  const bars = Array.from({ length: 40 }, (_, index) => {
    const tall = index % 14 < 7 ? 90 + ((index * 37) % 70) : 8
    return `<path d="M${20 + index * 15} ${(320 - tall) / 2}h8v${tall}h-8z"/>`
  })
  return drawing(640, 320, `<path fill="#eef0f5" d="M0 0h640v320H0z"/><g fill="#5a6b8c">${bars.join('')}</g>`)
}

export const sheetType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** A spreadsheet of one sheet. */
export function sheetFile(rows: (string | number)[][]): Bytes {
  const office = 'http://schemas.openxmlformats.org'
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>'
  // Strings stand inline in their cells, which spares a part for shared strings. Cells carry no
  // reference, so their order alone sets the column; an empty string still holds its place.
  const cell = (value: string | number) =>
    typeof value === 'number' ? `<c><v>${value}</v></c>` : `<c t="inlineStr"><is><t>${escaped(value)}</t></is></c>`
  const sheet = rows.map((row, index) => `<row r="${index + 1}">${row.map(cell).join('')}</row>`).join('')
  // The `r1` in the workbook is looked up in `workbook.xml.rels`, which leads to the sheet.
  const parts = {
    '[Content_Types].xml': `${head}<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${sheetType}.main+xml"/><Override PartName="/xl/worksheets/sheet1.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/></Types>`,
    '_rels/.rels': `${head}<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" Type="${office}/officeDocument/2006/relationships/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
    'xl/workbook.xml': `${head}<workbook xmlns="${office}/spreadsheetml/2006/main" xmlns:r="${office}/officeDocument/2006/relationships"><sheets><sheet name="Sheet 1" sheetId="1" r:id="r1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': `${head}<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" Type="${office}/officeDocument/2006/relationships/worksheet" Target="worksheets/sheet1.xml"/></Relationships>`,
    'xl/worksheets/sheet1.xml': `${head}<worksheet xmlns="${office}/spreadsheetml/2006/main"><sheetData>${sheet}</sheetData></worksheet>`,
  }
  return zipSync(Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)])))
}
