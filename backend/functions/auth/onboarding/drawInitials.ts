import fontkit from '@cantoo/fontkit'
import { readPublicFile } from '~/backend/server/readPublicFile'
import { fileOfPart, fontFolder, hasOneWeight, readFontParts } from '~/packages/core/pdf/fontParts'
import { type Typeface, withWords } from '~/packages/core/pdf/pdfFontkit'
import type { SetLetters } from '~/packages/core/pdf/placeLetters'

type Box = { minX: number; minY: number; maxX: number; maxY: number }
type Outline = {
  bbox: Box
  scale: (by: number) => Outline
  translate: (x: number, y: number) => Outline
  toSVG: () => string
}
type Font = Omit<Typeface, 'layout'> & {
  hasGlyphForCodePoint: (code: number) => boolean
  layout: (
    text: string,
    features?: { [feature: string]: boolean },
  ) => Pick<SetLetters, 'positions'> & { glyphs: { advanceWidth: number; path: Outline }[] }
}

const around = (boxes: Box[]): Box => ({
  minX: Math.min(...boxes.map(({ minX }) => minX)),
  minY: Math.min(...boxes.map(({ minY }) => minY)),
  maxX: Math.max(...boxes.map(({ maxX }) => maxX)),
  maxY: Math.max(...boxes.map(({ maxY }) => maxY)),
})

/** What belongs to no sound of a name: the company's form, and the article of Arabic. */
const forms = /株式会社|有限会社|合同会社|주식회사|유한회사|有限公司|\((?:주|株)\)|㈜|㈱/gu
const article = /^ال(?=\p{L}{2})/u
/** Thai is shortened to its consonants, and writes some vowels before them. */
const consonant = /^[\u0e40-\u0e44]?([\u0e01-\u0e2e])/

const letters = new Intl.Segmenter('en', { granularity: 'grapheme' })

/** The first letters of the first two words, each with the signs that belong to it. */
export function initialsOf(name: string): string[] {
  const words = name
    .normalize('NFC')
    .replace(forms, ' ')
    .match(/[\p{L}\p{N}][\p{L}\p{M}\p{N}\u200c\u200d]*/gu) ?? ['?']
  return words.slice(0, 2).flatMap((word) => {
    const [first] = letters.segment(word.replace(article, ''))
    return first ? [consonant.exec(word)?.[1] ?? first.segment.toUpperCase()] : []
  })
}

/** A letter as a typeface of ours draws it, a thousand units high; nothing where none has all of its signs. */
async function outlinesOf(letter: string): Promise<{ outlines: Outline[]; isThin: boolean } | undefined> {
  const codes = Array.from(letter, (sign) => sign.codePointAt(0) ?? 0)
  const parts = readFontParts(new TextDecoder().decode(await readPublicFile(`${fontFolder}/parts.txt`)))
  for (const { name, ranges } of parts) {
    if (!ranges.some(([first, last]) => first <= codes[0]! && codes[0]! <= last)) continue
    const file = await readPublicFile(`${fontFolder}/${fileOfPart(name, true)}.woff`)
    const font = withWords(fontkit.create(file) as unknown as Font)
    if (!codes.every((code) => font.hasGlyphForCodePoint(code))) continue
    const { glyphs, positions } = font.layout(letter)
    let x = 0
    const outlines = glyphs.map(({ path }, at) => {
      const { xAdvance = 0, xOffset = 0, yOffset = 0 } = positions[at] ?? {}
      const placed = path.translate(x + xOffset, yOffset).scale(1000 / font.unitsPerEm)
      x += xAdvance
      return placed
    })
    return { outlines: outlines.filter(({ bbox }) => Number.isFinite(bbox.minX)), isThin: hasOneWeight(name) }
  }
  return undefined
}

const middle = 200
const gap = 90
const most = { width: 228, height: 150, size: 0.22 }

/** Draws a name's initials in a color around a height, as outlines: a picture that takes its typeface from a machine may lack it there. */
export async function drawInitials(name: string): Promise<(color: string, y: number) => string> {
  const initials = initialsOf(name)
  const found = await Promise.all(initials.map(outlinesOf))
  const known = found.flatMap((letter) => (letter?.outlines.length ? [letter] : []))
  if (known.length < initials.length) {
    const text = initials.join('\u200c')
    const look = 'text-anchor="middle" font-family="sans-serif" font-weight="700" font-size="170"'
    return (color, y) => `<text x="${middle}" y="${y + 60}" ${look} fill="${color}">${text}</text>`
  }
  if (/[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(initials[0] ?? '')) known.reverse()
  let end = 0
  const drawn = known.flatMap(({ outlines }) => {
    const box = around(outlines.map(({ bbox }) => bbox))
    const start = end - box.minX
    end += box.maxX - box.minX + gap
    return outlines.map((outline) => outline.translate(start, 0))
  })
  const { minX, minY, maxX, maxY } = around(drawn.map(({ bbox }) => bbox))
  const fitting = Math.min(most.size, most.width / (maxX - minX), most.height / (maxY - minY))
  const size = Math.floor(fitting * 1000) / 1000
  const path = drawn.map((outline) => outline.toSVG()).join('')
  const left = Math.round(middle - (size * (minX + maxX)) / 2)
  return (color, y) => {
    const place = `translate(${left} ${Math.round(y + (size * (minY + maxY)) / 2)}) scale(${size} ${-size})`
    const line = known.some(({ isThin }) => isThin) ? ` stroke="${color}" stroke-width="30"` : ''
    return `<path transform="${place}" fill="${color}"${line} d="${path}"/>`
  }
}
