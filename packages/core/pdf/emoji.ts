import {
  appendQuadraticCurve,
  closePath,
  concatTransformationMatrix,
  drawObject,
  fill,
  lineTo,
  moveTo,
  type PDFDocument,
  type PDFName,
  type PDFOperator,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
  setFillingRgbColor,
  setGraphicsState,
} from '@cantoo/pdf-lib'
import fontkit from '@cantoo/fontkit'
import type { ReadFile } from './pdfFonts'

type Command = { command: string; args: number[] }
type Layer = {
  glyph: { path: { commands: Command[] } }
  color: { red: number; green: number; blue: number; alpha: number }
}
type Glyph = { id: number; layers?: Layer[] }
type EmojiFont = {
  unitsPerEm: number
  glyphForCodePoint: (code: number) => Glyph
  layout: (glyphs: Glyph[]) => { glyphs: Glyph[]; positions: { xAdvance: number }[] }
}

export type Emoji = { /** In sizes of the letters around it. */ width: number; draw: DrawEmoji }
/** A page, or a drawing that stands on one. */
export type DrawnOn = { node: Pick<PDFPage['node'], 'newXObject'>; pushOperators: PDFPage['pushOperators'] }
type DrawEmoji = (page: DrawnOn, at: { x: number; y: number; size: number }) => void

const isShownInColour = /\p{Emoji_Presentation}|\ufe0f/u
let signs: Intl.Segmenter | undefined

/** A text in pieces of either emoji or letters. What people see as one sign, such as a hand with its skin, stays whole. */
export function splitAtEmoji(text: string): { text: string; isEmoji: boolean }[] {
  if (!isShownInColour.test(text)) return [{ text, isEmoji: false }]
  signs ??= new Intl.Segmenter(undefined, { granularity: 'grapheme' })
  const pieces: { text: string; isEmoji: boolean }[] = []
  for (const { segment } of signs.segment(text)) {
    const isEmoji = isShownInColour.test(segment)
    const last = pieces.at(-1)
    if (last && !last.isEmoji && !isEmoji) last.text += segment
    else pieces.push({ text: segment, isEmoji })
  }
  return pieces
}

function outlineOf({ command, args }: Command): PDFOperator {
  const [a = 0, b = 0, c = 0, d = 0] = args
  if (command === 'moveTo') return moveTo(a, b)
  if (command === 'lineTo') return lineTo(a, b)
  return command === 'quadraticCurveTo' ? appendQuadraticCurve(a, b, c, d) : closePath()
}

/**
 * Emoji for a file. Their letters are layers of colour, which no file can take in as a typeface, so each is drawn once and
 * shown wherever it stands.
 */
export function createEmoji(pdf: PDFDocument, readFile: ReadFile): (sign: string) => Promise<Emoji | undefined> {
  let font: Promise<EmojiFont> | undefined
  const found = new Map<string, Promise<Emoji | undefined>>()

  async function read(sign: string): Promise<Emoji | undefined> {
    font ??= readFile('/fonts/emoji.woff2').then((bytes) => fontkit.create(bytes) as unknown as EmojiFont)
    const emoji = await font
    const { unitsPerEm } = emoji
    const written = Array.from(sign, (one) => emoji.glyphForCodePoint(one.codePointAt(0) ?? 0))
    const { glyphs, positions } = emoji.layout(written)
    const operators: PDFOperator[] = []
    const sheer: Record<string, { ca: number }> = {}
    let width = 0
    for (const [index, { id, layers = [] }] of glyphs.entries()) {
      if (id === 0) continue
      operators.push(pushGraphicsState(), concatTransformationMatrix(1, 0, 0, 1, width, 0))
      for (const { glyph, color } of layers) {
        const name = `A${color.alpha}`
        sheer[name] = { ca: color.alpha / 255 }
        operators.push(setGraphicsState(name), setFillingRgbColor(color.red / 255, color.green / 255, color.blue / 255))
        operators.push(...glyph.path.commands.map(outlineOf), fill())
      }
      operators.push(popGraphicsState())
      width += positions[index]?.xAdvance ?? 0
    }
    if (width === 0) return undefined
    const box = [-unitsPerEm, -unitsPerEm, width + unitsPerEm, 2 * unitsPerEm]
    const drawing = pdf.context.formXObject(operators, { BBox: box, Resources: { ExtGState: sheer } })
    const reference = pdf.context.register(drawing)
    const names = new WeakMap<DrawnOn, PDFName>()
    return {
      width: width / unitsPerEm,
      draw(page, { x, y, size }) {
        const name = names.get(page) ?? page.node.newXObject('Emoji', reference)
        names.set(page, name)
        const scale = size / unitsPerEm
        page.pushOperators(
          pushGraphicsState(),
          concatTransformationMatrix(scale, 0, 0, scale, x, y),
          drawObject(name),
          popGraphicsState(),
        )
      },
    }
  }

  return (sign) => {
    const known = found.get(sign) ?? read(sign)
    found.set(sign, known)
    return known
  }
}
