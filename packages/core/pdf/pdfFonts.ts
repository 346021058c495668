import type { PDFDocument, PDFFont } from '@cantoo/pdf-lib'
import { inSeenOrder } from './inSeenOrder'

/** Reads a file of the application: by its address in a page, from the disk elsewhere. */
export type ReadFile = (path: string) => Promise<Uint8Array>

export const fetchFile: ReadFile = async (path) => {
  const answer = await fetch(path)
  if (!answer.ok) throw new Error(`${path}: ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}

const folder = '/fonts/print'

type Part = { name: string; ranges: [first: number, last: number][] }

function readParts(text: string): Part[] {
  return text
    .trim()
    .split('\n')
    .map((line) => {
      const [name = '', ranges = ''] = line.split(' ')
      const pairs = ranges.split(',').map((range): [number, number] => {
        const [first = '', last = first] = range.split('-')
        return [Number.parseInt(first, 16), Number.parseInt(last, 16)]
      })
      return { name, ranges: pairs }
    })
}

export type Run = { text: string; font: PDFFont }

/** The typefaces lie in parts by script. Only those are fetched and embedded whose signs a file shows. */
export async function createPdfFonts(pdf: PDFDocument, readFile: ReadFile) {
  const parts = readParts(new TextDecoder().decode(await readFile(`${folder}/parts.txt`)))
  const fonts = new Map<string, Promise<{ font: PDFFont; signs: Set<number> }>>()

  const load = (file: string) => {
    const known = fonts.get(file)
    if (known) return known
    const loading = readFile(`${folder}/${file}.woff`).then(async (bytes) => {
      const font = await pdf.embedFont(bytes, { subset: true })
      return { font, signs: new Set(font.getCharacterSet()) }
    })
    fonts.set(file, loading)
    return loading
  }
  /** Scripts of thousands of signs lie in numbered parts, in one weight. */
  const weightOf = (name: string, isBold: boolean) => (/-\d+$/.test(name) ? name : `${name}-${isBold ? 700 : 400}`)

  const found = new Map<string, PDFFont | undefined>()
  async function fontOf(sign: string, isBold: boolean): Promise<PDFFont | undefined> {
    const key = `${isBold}${sign}`
    if (found.has(key)) return found.get(key)
    const code = sign.codePointAt(0) ?? 0
    let font: PDFFont | undefined
    for (const { name, ranges } of parts) {
      if (font || !ranges.some(([first, last]) => first <= code && code <= last)) continue
      const part = await load(weightOf(name, isBold))
      if (part.signs.has(code)) font = part.font
    }
    found.set(key, font)
    return font
  }

  /** A line in pieces of one typeface each, from left to right. A sign that none has becomes a question mark. */
  return async (text: string, isBold = false): Promise<Run[]> => {
    const runs: Run[] = []
    for (const piece of inSeenOrder(text.normalize('NFC'))) {
      let last: Run | undefined
      for (const sign of piece) {
        const own = await fontOf(sign, isBold)
        const font = own ?? (await load(weightOf('latin', isBold))).font
        const shown = own ? sign : '?'
        if (last?.font === font) last.text += shown
        else runs.push((last = { text: shown, font }))
      }
    }
    return runs
  }
}
