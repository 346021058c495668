import { pageGeometry } from '~/modules/documents/pages/pageGeometry'
import { itemLabels, levelOfItem } from '~/modules/documents/services/listLabels'
import { type DocumentPageSettings, type MarginPlace, marginTexts } from '~/modules/documents/services/pageSettings'
import { type TextRun, textRunsOf } from './textRuns'

/** What a header or footer says on the first page, its fields filled. */
export type MarginLine = (place: MarginPlace) => string[]

const [ink, faint, edge] = ['#121a2b', '#535a6a', '#e2e8f0']
const width = 480
const sizes: Record<string, number | undefined> = { H1: 26.7, H2: 20, H3: 16.7, H4: 14.7, PRE: 12.7 }
const usualSize = 14.7

type Word = TextRun & { width: number }
type Place = { x: number; y: number; width: number; bottom: number }

const fontOf = ({ bold, italic, fontSizePx, fontFamily }: TextRun, size: number, scale: number, isHeading: boolean) =>
  `${italic ? 'italic ' : ''}${bold || isHeading ? '600 ' : ''}${(fontSizePx ?? size) * scale}px ${fontFamily ?? (isHeading ? "'Funnel Display', sans-serif" : "'Golos Text', sans-serif")}`

/** Draws lines on a canvas as far as the page goes, and answers where the next block begins. */
function createWriter(context: CanvasRenderingContext2D, scale: number) {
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
  return function write(runs: TextRun[], size: number, place: Place, isHeading = false): number {
    const font = (run: TextRun) => fontOf(run, size, scale, isHeading)
    let { y } = place
    for (const line of wrap(runs, place.width, font)) {
      const height = Math.max(size, ...line.map(({ fontSizePx = 0 }) => fontSizePx)) * (isHeading ? 1.25 : 1.5) * scale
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
        if (word.strike || word.underline)
          context.fillRect(x, y + height * (word.strike ? 0.45 : 0.85), word.width, 0.5)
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
  Object.assign(canvas, { width: 2 * width, height: Math.round(2 * height * scale) })
  context.scale(2, 2)
  context.textBaseline = 'top'
  context.fillStyle = settings.pageColor || '#ffffff'
  context.fillRect(0, 0, width, height * scale)
  const write = createWriter(context, scale)
  const room = { x: left * scale, width: (full - left - right) * scale, bottom: (height - bottom) * scale }
  let y = top * scale

  function drawTable(table: HTMLTableElement): void {
    const columns = Math.max(1, ...Array.from(table.rows, ({ cells }) => cells.length))
    const each = room.width / columns
    for (const row of table.rows) {
      const ends = Array.from(row.cells, (cell, at) =>
        write(textRunsOf(cell), usualSize, { ...room, x: room.x + at * each + 4, width: each - 8, y: y + 4 * scale }),
      )
      y = Math.max(y, ...ends) + 4 * scale
      context!.fillStyle = '#d9d7d2'
      if (y < room.bottom) context!.fillRect(room.x, y, room.width, 0.5)
    }
  }
  function drawList(list: HTMLElement): void {
    for (const [item, label] of itemLabels(list)) {
      const inset = (28 + 28 * levelOfItem(item)) * scale
      if (y >= room.bottom) return
      write([{ text: label }], usualSize, { ...room, x: room.x + inset - 22 * scale, y })
      y = write(textRunsOf(item), usualSize, { ...room, x: room.x + inset, width: room.width - inset, y }) + 4 * scale
    }
  }
  function draw(parent: Element): void {
    for (const element of parent.children) {
      if (y >= room.bottom) return
      if (!(element instanceof HTMLElement)) continue
      if (element instanceof HTMLTableElement) drawTable(element)
      else if (element.matches('img, [data-image-wrapper]')) {
        context!.fillStyle = edge
        context!.fillRect(room.x, y, room.width, Math.min(160 * scale, room.bottom - y))
        y += 170 * scale
      } else if (element.matches('ul, ol')) drawList(element)
      else if (element.matches('h1, h2, h3, h4, p, pre')) {
        const size = sizes[element.tagName] ?? usualSize
        const isHeading = element.tagName.startsWith('H')
        y = write(textRunsOf(element), size, { ...room, y: y + (isHeading ? 13 * scale : 0) }, isHeading) + 10 * scale
      } else draw(element)
    }
  }
  draw(body)

  for (const [place, at] of [
    ['header', Math.max(4, (top * scale) / 2 - 6)],
    ['footer', (height - bottom / 2) * scale - 6],
  ] as const)
    for (const [index, words] of marginLine(place).entries()) {
      context.font = `${12 * scale}px 'Golos Text', sans-serif`
      context.fillStyle = faint
      const free = room.width - context.measureText(words).width
      context.fillText(words, room.x + (free * index) / 2, at)
    }
  if (settings.watermarkText) {
    context.save()
    context.translate(width / 2, (height * scale) / 2)
    context.rotate(-Math.PI / 4)
    context.font = `bold ${Math.round(width * 0.11)}px sans-serif`
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    context.globalAlpha = settings.watermarkOpacity
    context.fillStyle = '#64748b'
    context.fillText(settings.watermarkText.slice(0, 24), 0, 0)
    context.restore()
  }
  context.strokeStyle = edge
  context.lineWidth = 0.5
  context.strokeRect(0.5, 0.5, width - 1, height * scale - 1)
  try {
    return canvas.toDataURL('image/jpeg', 0.85)
  } catch {
    // A picture from elsewhere keeps the canvas closed.
    return null
  }
}
