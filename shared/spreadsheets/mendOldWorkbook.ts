/** Beyond it a number of a sector says that there is none. */
const lastSector = 0xff_ff_ff_fa

type Piece = { start: number; length: number }

/** Where the records of a workbook lie in the old kind of file, which is parted into sectors like a disk. */
function piecesOf(file: DataView): Piece[] {
  const number = (at: number) => file.getUint32(at, true)
  const [size, smallSize] = [2 ** file.getUint16(30, true), 2 ** file.getUint16(32, true)]
  const placeOf = (sector: number) => (sector + 1) * size
  const numbersIn = (sector: number) => Array.from({ length: size / 4 }, (_, at) => number(placeOf(sector) + at * 4))
  const follow = (first: number, next: (sector: number) => number | undefined): number[] => {
    const found: number[] = []
    const most = file.byteLength / smallSize
    for (let at = first; at < lastSector && found.length < most; at = next(at) ?? lastSector) found.push(at)
    return found
  }
  const tables = Array.from({ length: 109 }, (_, at) => number(76 + at * 4))
  // Of large files the list of tables goes on elsewhere, and each part ends with the place of the next.
  for (const part of follow(number(68), (sector) => number(placeOf(sector) + size - 4)))
    tables.push(...numbersIn(part).slice(0, -1))
  const sectors = tables.filter((sector) => sector < lastSector).flatMap(numbersIn)
  const chain = (first: number) => follow(first, (sector) => sectors[sector])

  const entries = chain(number(48)).flatMap((sector) =>
    Array.from({ length: size / 128 }, (_, at) => {
      const start = placeOf(sector) + at * 128
      const letters = Array.from({ length: Math.max(0, file.getUint16(start + 64, true) / 2 - 1) }, (__, letter) =>
        String.fromCharCode(file.getUint16(start + letter * 2, true)),
      )
      return { name: letters.join(''), first: number(start + 116), bytes: number(start + 120) }
    }),
  )
  const book = entries.find(({ name }) => name === 'Workbook' || name === 'Book')
  if (!book) return []
  const isSmall = book.bytes < number(56)
  const around = isSmall ? chain(entries[0]?.first ?? lastSector) : []
  const small = isSmall ? chain(number(60)).flatMap(numbersIn) : []
  const starts = isSmall
    ? follow(book.first, (sector) => small[sector]).map((sector) => {
        const at = sector * smallSize
        return placeOf(around[Math.floor(at / size)] ?? 0) + (at % size)
      })
    : chain(book.first).map(placeOf)
  const length = isSmall ? smallSize : size
  return starts.map((start, at) => ({ start, length: Math.min(length, book.bytes - at * length) }))
}

const records = { formula: 0x6, end: 0xa, calendar: 0x22, sheet: 0x85, text: 0x2_07, begin: 0x8_09 }
/** They may stand between a formula and the text that it gave. */
const between = new Set([0x2_21, 0x2_36, 0x4_bc])
/** No record has this number, so that every reader passes over it. */
const passed = 0xf_ff

type Mended = { is1904: boolean; hasCharts: boolean }

/** Takes out what belongs to charts, and puts texts right behind their formulas. */
function mendRecords(stream: Uint8Array): Mended {
  const view = new DataView(stream.buffer, stream.byteOffset, stream.byteLength)
  const idAt = (at: number) => (at + 4 <= stream.length ? view.getUint16(at, true) : 0)
  const after = (at: number) => at + 4 + (at + 4 <= stream.length ? view.getUint16(at + 2, true) : 0)
  const found = { is1904: false, hasCharts: false }
  let depth = 0
  for (let at = 0; at + 4 <= stream.length; at = after(at)) {
    const id = idAt(at)
    if (id === 0 && after(at) === at + 4) break
    if (id === records.begin) depth++
    if (depth > 1) {
      found.hasCharts = true
      view.setUint16(at, passed, true)
    }
    if (id === records.end) depth--
    if (depth > 1) continue
    if (id === records.calendar) found.is1904 = view.getUint16(at + 4, true) === 1
    // A sheet that is nothing but a chart.
    if (id === records.sheet && stream[at + 9] === 2) {
      found.hasCharts = true
      view.setUint16(at, passed, true)
    }
    const next = after(at)
    const text = after(next)
    if (id === records.formula && between.has(idAt(next)) && idAt(text) === records.text) {
      const [other, own] = [stream.slice(next, text), stream.slice(text, after(text))]
      stream.set(own, next)
      stream.set(other, next + own.length)
    }
  }
  return found
}

/** The reader of old workbooks takes the numbers of a chart for cells, and loses texts of copied formulas. */
export function mendOldWorkbook(bytes: Uint8Array): Mended & { bytes: Uint8Array } {
  const mended = bytes.slice()
  try {
    const pieces = piecesOf(new DataView(mended.buffer))
    const stream = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0))
    let at = 0
    for (const { start, length } of pieces) {
      stream.set(mended.subarray(start, start + length), at)
      at += length
    }
    const found = mendRecords(stream)
    at = 0
    for (const { start, length } of pieces) {
      mended.set(stream.subarray(at, at + length), start)
      at += length
    }
    return { ...found, bytes: mended }
  } catch {
    // What is damaged the reader itself refuses, with a reason.
    return { is1904: false, hasCharts: false, bytes }
  }
}
