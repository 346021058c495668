/*
 * Turns the drawing calls for one slide into a flat list of pieces in the order they were painted.
 * Each piece carries the groups open around it and the innermost element among them, and that
 * element decides which words join into a line and which pieces get a link. Words and links still
 * change pieces already in the list, so it is complete only once painting has ended.
 */
import type { Around, Surface } from '~/modules/exchange/services/drawn/surface'
import { goesOn, lineOf, matrixOf, type Piece } from './slidePieces'
import { readParagraphs } from './readParagraphs'
import { readTable } from './readTable'

/** Collects what a slide shows. Texts stay whole: whoever opens the presentation goes on writing in them. */
export function createSlideSurface(): { surface: Surface; pieces: Piece[] } {
  const pieces: Piece[] = []
  const groups: Around[] = []
  // Copies the stack, because it goes on changing after the piece is stored.
  const common = () => ({ around: [...groups], element: groups.findLast(({ element }) => element)?.element })
  const surface: Surface = {
    async group(around, draw) {
      groups.push(around)
      try {
        await draw()
      } finally {
        groups.pop()
      }
    },
    shape(shape) {
      if (shape.fill || shape.line) pieces.push({ kind: 'shape', shape, ...common() })
    },
    async picture(file, box, matrix) {
      pieces.push({ kind: 'picture', file, box, matrix, ...common() })
    },
    async word(word) {
      if (word.isUnseen || !word.text.trim()) return
      const last = pieces.at(-1)
      const own = common()
      const line = lineOf(own, word)
      if (last?.kind === 'line' && last.element === own.element && goesOn(last, line)) {
        last.text += line.text
        // Measured between the two starts, so the gap between words counts: a line at x 10 joined
        // by a word at x 60 that is 30 wide becomes 80 wide. The distance also holds for tilted
        // lines.
        last.width = Math.hypot(line.x - last.x, line.y - last.y) + line.width
      } else pieces.push({ kind: 'line', ...line, ...own })
    },
    link(address) {
      const { element } = common()
      // Reaches only pieces already collected, so a link has to come after what it covers.
      for (const piece of pieces) if (element && piece.element === element) piece.link = address
    },
    text(element, box) {
      const paragraphs = readParagraphs(element)
      if (paragraphs.length > 0) pieces.push({ kind: 'text', paragraphs, box, ...common() })
    },
    table(element, box) {
      const table = readTable(element)
      // Those of presentations stand upright.
      const isUpright = matrixOf(common()).b === 0
      if (table && isUpright) pieces.push({ kind: 'table', ...table, box, ...common() })
      return !!table && isUpright
    },
  }
  return { surface, pieces }
}
