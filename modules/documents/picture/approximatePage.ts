/*
 * Draws an approximate first page of an HTML text on a canvas and answers it as a JPEG data URL.
 * The text is parsed, its blocks are walked in order, and each block moves the shared height `y`
 * down until the lower margin is reached. `createWriter` breaks the runs of a block into lines and
 * draws them. Margin lines, watermark and border follow on top, independent of `y`.
 */
import { pageGeometry } from '~/modules/documents/pages/pageGeometry'
import { itemLabels, levelOfItem } from '~/shared/writing/document/listLabels'
import { type DocumentPageSettings, type MarginPlace, marginTexts } from '~/shared/writing/document/pageSettings'
import { type TextRun, textRunsOf } from './textRuns'

/** What a header or footer says on the first page, its fields filled. */
export type MarginLine = (place: MarginPlace) => string[]

const [ink, faint, edge] = ['#121a2b', '#535a6a', '#e2e8f0']
/**
 * Width of the picture before doubling; the canvas itself gets 960 pixels across.
 */
const width = 480
const sizes: Record<string, number | undefined> = { H1: 26.7, H2: 20, H3: 16.7, H4: 14.7, PRE: 12.7 }
const usualSize = 14.7

/**
 * The width includes the space after the word, so the next word starts at the right place.
 */
type Word = TextRun & { width: number }
/**
 * `bottom` is a position on the page, not a height.
 */
type Place = { x: number; y: number; width: number; bottom: number }

const fontOf = ({ bold, italic, fontSizePx, fontFamily }: TextRun, size: number, isHeading: boolean) =>
  `${italic ? 'italic ' : ''}${bold || isHeading ? '600 ' : ''}${fontSizePx ?? size}px ${fontFamily ?? (isHeading ? "'Funnel Display', sans-serif" : "'Golos Text', sans-serif")}`

/** Draws lines on a canvas as far as the page goes, and answers where the next block begins. */
function createWriter(context: CanvasRenderingContext2D) {
  // `used` runs on from one run to the next, so a line can mix typefaces. A word wider than the
  // room gets a line to itself and is not broken.
  const wrap = (runs: TextRun[], room: number, font: (run: TextRun) => string): Word[][] => {
    const lines: Word[][] = [[]]
    let used = 0
    for (const run of runs) {
      context.font = font(run)
      for (const [at, part] of run.text.split('\n').entries()) {
        if (at > 0) {
          lines.push([])
          used = 0
        }
        // Splits after white space, which stays with the word before it. That space may hang over
        // the edge: with a room of 100 and 80 used, a word of 22 with its space and 19 without
        // still fits.
        for (const text of part.split(/(?<=\s)/)) {
          if (!text) continue
          const word = { ...run, text, width: context.measureText(text).width }
          if (used > 0 && used + context.measureText(text.trimEnd()).width > room) {
            lines.push([])
            used = 0
          }
          lines.at(-1)?.push(word)
          used += word.width
        }
      }
    }
    return lines
  }
  // Answers `place.bottom` as soon as a line does not fit, which tells the callers that the page
  // is full. A block without runs still has one empty line and so takes up height, 14.7 × 1.5 =
  // 22.05 at the usual size.
  return function write(runs: TextRun[], size: number, place: Place, isHeading = false): number {
    const font = (run: TextRun) => fontOf(run, size, isHeading)
    let { y } = place
    for (const line of wrap(runs, place.width, font)) {
      const height = Math.max(size, ...line.map(({ fontSizePx = 0 }) => fontSizePx)) * (isHeading ? 1.25 : 1.5)
      if (y + height > place.bottom) return place.bottom
      let { x } = place
      for (const word of line) {
        context.font = font(word)
        if (word.highlight) {
          context.fillStyle = word.highlight
          context.fillRect(x - 0.5, y, word.width + 1, height)
        }
        context.fillStyle = word.color ?? ink
        context.fillText(word.text, x, y + height * 0.12)
        if (word.strike || word.underline) context.fillRect(x, y + height * (word.strike ? 0.45 : 0.85), word.width, 1)
        x += word.width
      }
      y += height
    }
    return y
  }
}

/**
 * The first page of a text as a picture, drawn of its words, lists, tables and rules. For browsers that cannot draw the page
 * itself. Nothing of an empty text.
 */
export function renderApproximatePage(
  text: string,
  settings: DocumentPageSettings,
  marginLine: MarginLine = (place) => marginTexts(settings, place, 1),
): string | null {
  const { body } = new DOMParser().parseFromString(text, 'text/html')
  if (!body.textContent?.trim() && !body.querySelector('img, table, hr')) return null
  const { width: full, height, top, bottom, left, right } = pageGeometry(settings)
  const scale = width / full
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')
  if (!context) return null
  // Comes before any scaling or colour, because setting the size of a canvas resets its context. A
  // page of 800 by 1100 has a scale of 0.6 and becomes 960 by 1320 pixels.
  Object.assign(canvas, { width: 2 * width, height: Math.round(2 * height * scale) })
  // Some typefaces have other letters for small sizes: all is drawn in its own, and the page made smaller as a whole.
  context.scale(2 * scale, 2 * scale)
  context.textBaseline = 'top'
  context.fillStyle = settings.pageColor || '#ffffff'
  context.fillRect(0, 0, full, height)
  const write = createWriter(context)
  const room = { x: left, width: full - left - right, bottom: height - bottom }
  let y = top

  function drawTable(table: HTMLTableElement): void {
    const columns = Math.max(1, ...Array.from(table.rows, ({ cells }) => cells.length))
    const each = room.width / columns
    for (const row of table.rows) {
      // The cells of a row start at the same `y`, which moves on after the last of them, to the
      // lowest end. The 12 taken from the width leave 6 on either side.
      const ends = Array.from(row.cells, (cell, at) =>
        write(textRunsOf(cell), usualSize, { ...room, x: room.x + at * each + 6, width: each - 12, y: y + 4 }),
      )
      y = Math.max(y, ...ends) + 4
      context!.fillStyle = '#d9d7d2'
      if (y < room.bottom) context!.fillRect(room.x, y, room.width, 1)
    }
  }
  function drawList(list: HTMLElement): void {
    for (const [item, label] of itemLabels(list)) {
      // Level 0 puts the text at 28 and its label at 6, level 1 at 56 and 34.
      const inset = 28 + 28 * levelOfItem(item)
      if (y >= room.bottom) return
      write([{ text: label }], usualSize, { ...room, x: room.x + inset - 22, y })
      y = write(textRunsOf(item), usualSize, { ...room, x: room.x + inset, width: room.width - inset, y }) + 4
    }
  }
  // Elements without a drawing of their own are entered, so blocks inside wrappers are found. The
  // check at the top ends the walk at every depth once the page is full.
  function draw(parent: Element): void {
    for (const element of parent.children) {
      if (y >= room.bottom) return
      if (!(element instanceof HTMLElement)) continue
      if (element instanceof HTMLTableElement) drawTable(element)
      else if (element.matches('img, [data-image-wrapper]')) {
        context!.fillStyle = edge
        // A plain box stands in for the picture, at most 160 high and cut off at the lower margin.
        context!.fillRect(room.x, y, room.width, Math.min(160, room.bottom - y))
        y += 170
      } else if (element.matches('ul, ol')) drawList(element)
      else if (element.matches('h1, h2, h3, h4, p, pre')) {
        const size = sizes[element.tagName] ?? usualSize
        const isHeading = element.tagName.startsWith('H')
        y = write(textRunsOf(element), size, { ...room, y: y + (isHeading ? 13 : 0) }, isHeading) + 10
      } else draw(element)
    }
  }
  draw(body)

  for (const [place, at] of [
    ['header', Math.max(6, top / 2 - 10)],
    ['footer', height - bottom / 2 - 10],
  ] as const)
    for (const [index, words] of marginLine(place).entries()) {
      context.font = "12px 'Golos Text', sans-serif"
      context.fillStyle = faint
      // The free space is shared out by index: with 300 left over, the lines start at 0, 150 and
      // 300, which is left, centre and right.
      const free = room.width - context.measureText(words).width
      context.fillText(words, room.x + (free * index) / 2, at)
    }
  if (settings.watermarkText) {
    // Saved and restored around the watermark, or the border below would be drawn turned and
    // faded.
    context.save()
    context.translate(full / 2, height / 2)
    context.rotate(-Math.PI / 4)
    context.font = `bold ${Math.round(full * 0.11)}px sans-serif`
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    context.globalAlpha = settings.watermarkOpacity
    context.fillStyle = '#64748b'
    context.fillText(settings.watermarkText.slice(0, 24), 0, 0)
    context.restore()
  }
  context.strokeStyle = edge
  context.lineWidth = 1
  context.strokeRect(1, 1, full - 2, height - 2)
  try {
    return canvas.toDataURL('image/jpeg', 0.85)
  } catch {
    // A picture from elsewhere keeps the canvas closed.
    return null
  }
}
