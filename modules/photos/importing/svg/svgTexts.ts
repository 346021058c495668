/*
 * Reads a text element into text data with the place where it goes. piecesOf walks the nested
 * spans and starts a new piece wherever the position is set anew, blocksOf joins evenly spaced
 * pieces into lines of one text, and svgTextToLayer writes their runs into one string with
 * offsets. Pieces keep the drawing's coordinates, while font sizes in styles are already in photo
 * pixels, so the two must be converted before they are compared.
 */
import { ownRuns } from '~/modules/photos/importing/ownRuns'
import type { TextPlace } from '~/modules/photos/importing/placeTexts'
import type { StyleRun, TextData } from '~/modules/photos/model/photoLayer'
import { plainColor } from '~/shared/drawing/svg/paints'
import { applyMatrix, type Matrix } from '~/shared/drawing/vectors/geometry'
import { type Look, lookOf } from '~/shared/drawing/vectors/svg/look'
import { attributeOf, numberIn, numbersIn, pixelsIn, type SvgNode } from '~/shared/drawing/vectors/svg/svgNode'

type Style = Omit<StyleRun, 'start' | 'end'> & { fontSize: number }
/** Words that stand together, from a place on. */
type Piece = { x: number; y: number; runs: { text: string; style: Style }[] }

function styleOf(look: Look, scale: number): Style {
  const weight = look['font-weight'] ?? '400'
  const [family = 'Arial'] = (look['font-family'] ?? 'Arial').replaceAll(/["']/g, '').split(',')
  return {
    fontSize: Math.round((pixelsIn(look['font-size'], 16) || 16) * scale * 10) / 10,
    fontFamily: family.trim(),
    color: plainColor(/^(url|none)/.test(look.fill ?? '') ? '#000000' : (look.fill ?? '#000000'), look).color,
    bold: weight === 'bold' || weight === 'bolder' || numberIn(weight) >= 600,
    italic: /italic|oblique/.test(look['font-style'] ?? ''),
  }
}

/** The words of a text by the places at which they are put. Blanks and breaks in the file count as one blank. */
function piecesOf(text: SvgNode, around: Look, scale: number): Piece[] {
  const pieces: Piece[] = [{ x: 0, y: 0, runs: [] }]
  const walk = (node: SvgNode, above: Look) => {
    const look = lookOf(node, above)
    const [x, y] = ['x', 'y'].map((name) => numbersIn(attributeOf(node, name))[0])
    const em = pixelsIn(look['font-size'], 16) || 16
    const [dx = 0, dy = 0] = ['dx', 'dy'].map((name) => pixelsIn(attributeOf(node, name), em))
    const last = pieces.at(-1)
    // A dx alone starts no new piece; it counts only along with x, y or dy. An axis that is not
    // given carries on from the last piece: after one at 10, 50, a span with a dy of 20 starts at
    // 10, 70.
    const isMoved = x !== undefined || y !== undefined || dy !== 0
    if (last && isMoved) {
      const next = { x: (x ?? last.x) + dx, y: (y ?? last.y) + dy, runs: [] }
      // A piece still without words is moved instead, so the starting one at 0, 0 leaves nothing
      // behind.
      if (last.runs.length > 0) pieces.push(next)
      else Object.assign(last, next)
    }
    for (const part of node.content) {
      if (typeof part !== 'string') {
        if (/^(tspan|a|flowspan|flowpara)$/i.test(part.tag)) walk(part, look)
        continue
      }
      const runs = pieces.at(-1)?.runs ?? []
      const isKept = /pre/.test(look['white-space'] ?? '')
      const plain = isKept ? part : part.replaceAll(/\s+/g, ' ')
      // Collapses blanks across spans too: after a run ending in a blank, or at the start of a
      // piece, leading blanks go.
      const words = !isKept && /^$|\s$/.test(runs.at(-1)?.text ?? '') ? plain.trimStart() : plain
      if (words) runs.push({ text: words, style: styleOf(look, scale) })
    }
  }
  walk(text, around)
  return pieces.filter(({ runs }) => runs.some((run) => run.text.trim()))
}

/** Pieces that stand evenly below each other are the lines of one text. */
function blocksOf(pieces: Piece[], scale: number): Piece[][] {
  const blocks: Piece[][] = []
  for (const piece of pieces) {
    const block = blocks.at(-1)
    const [before, last] = [block?.at(-2), block?.at(-1)]
    const size = (piece.runs[0]?.style.fontSize ?? 16) / scale
    const way = last ? piece.y - last.y : 0
    // A line must start at nearly the same x and lie less than four font sizes lower. From the
    // third on, the gap must also match the one before within 5% of the size: at size 10, lines at
    // 20, 32 and 44 join, but one at 60 starts a new text.
    const isNext = last && Math.abs(piece.x - last.x) < 0.5 && way > 0 && way < 4 * size
    const isEven = !before || !last || Math.abs(way - (last.y - before.y)) < 0.05 * size
    if (block && isNext && isEven) block.push(piece)
    else blocks.push([piece])
  }
  return blocks
}

/** The texts that one element of a drawing writes. */
export function svgTextToLayer(
  node: SvgNode,
  matrix: Matrix,
  around: Look,
): { textData: TextData; place: TextPlace }[] {
  const { a, b, c, d } = matrix
  const scale = Math.sqrt(Math.abs(a * d - b * c))
  const look = lookOf(node, around)
  const anchor = look['text-anchor']
  return blocksOf(piecesOf(node, around, scale), scale).flatMap((lines) => {
    const [first, second] = lines
    const main = first?.runs[0]?.style
    if (!first || !main) return []
    const runs: StyleRun[] = []
    let content = ''
    for (const [at, line] of lines.entries()) {
      // The break takes the place of a trailing blank, which keeps offsets in step: "ab " with a
      // run from 0 to 3 becomes "ab" and a break, and the next run starts at 3.
      if (at > 0) content = `${content.trimEnd()}\n`
      for (const { text, style } of line.runs) {
        runs.push({ ...style, start: content.length, end: content.length + text.length })
        content += text
      }
    }
    content = content.trimEnd()
    // An em refers to the font size in the drawing, so the scale is taken out for reading and put
    // back afterwards.
    const spacing = (pixelsIn(look['letter-spacing'], main.fontSize / scale) ?? 0) * scale
    const textData: TextData = {
      ...main,
      fontFamily: main.fontFamily ?? 'Arial',
      content,
      alignment: anchor === 'middle' ? 'center' : anchor === 'end' ? 'right' : 'left',
      lineHeight: second ? Math.round((((second.y - first.y) * scale) / main.fontSize) * 1000) / 1000 : 1.2,
      autoWidth: true,
      ...(spacing !== 0 && { letterSpacing: spacing }),
      ...ownRuns(runs, content),
    }
    return [{ textData, place: { ...applyMatrix(matrix, first), rotation: (Math.atan2(b, a) * 180) / Math.PI } }]
  })
}
