import type { Editor } from '@tiptap/core'
import { inSlices } from '~/shared/drawing/svg/inSlices'
import type { Sheet } from '~/modules/documents/pages/sectionPages'
import { openBackstage, setUpright } from '~/modules/exchange/services/pdf/backstage'
import type { Painted, PaintedPage } from '~/modules/exchange/services/pdf/painted'
import { paintMarkup } from '~/modules/exchange/services/pdf/paintMarkup'
import { setPaper } from './layOutAgain'
import { paintSheets } from './paintSheets'

/** What only helps to write, and where somebody is. */
const tools =
  '.colleague-caret, .ProseMirror-gapcursor, .ProseMirror-separator, .picture-handle, .aw-textbox-move, .table-column-edge, .table-row-edge, .upload-frame'
const marks = ['selectedCell', 'is-chosen', 'ProseMirror-selectednode', 'find-highlight', 'find-highlight-current']

/** The text as it stands now, apart from the one in which somebody writes on. */
export function copyOfText({ view }: Editor): HTMLElement {
  const copy = view.dom.cloneNode(true) as HTMLElement
  // Here they are as high as there, whether they arrive or not.
  const shown = view.dom.querySelectorAll('img')
  for (const [at, image] of Array.from(copy.querySelectorAll('img')).entries()) {
    const { naturalWidth = 0, naturalHeight = 0 } = shown[at] ?? {}
    if (naturalWidth && naturalHeight) image.style.aspectRatio ||= `${naturalWidth} / ${naturalHeight}`
  }
  for (const tool of copy.querySelectorAll(tools)) tool.remove()
  for (const mark of marks) for (const one of copy.querySelectorAll(`.${mark}`)) one.classList.remove(mark)
  for (const passage of copy.querySelectorAll('[data-passage-id]')) passage.removeAttribute('data-passage-id')
  copy.classList.remove('ProseMirror-focused')
  return copy
}

export type Piece = {
  element: HTMLElement
  /** From the top of the first sheet to where it stands. */
  top: number
  /** The place on the screen from which it is measured. */
  origin: { x: number; y: number }
}

/** Lays the sections of a copied text out one after the other, so that the page answers meanwhile. */
export async function visitPieces(
  copy: HTMLElement,
  sheets: Sheet[],
  visit: (piece: Piece, share: number) => Promise<void>,
): Promise<void> {
  const [first] = sheets
  if (!first) return
  const stage = await openBackstage()
  try {
    const place = document.createElement('div')
    place.className = 'document-text relative'
    setPaper(place, first.pages.settings)
    const shell = copy.cloneNode(false) as HTMLElement
    shell.style.paddingTop = '0'
    place.append(shell)
    stage.append(place)
    // Where people read from right to left, it stands at the other end of the place.
    const [{ left: x }, { top: y }] = [shell.getBoundingClientRect(), place.getBoundingClientRect()]
    let top = first.pages.top
    const pieces = Array.from(copy.children).filter((piece): piece is HTMLElement => piece instanceof HTMLElement)
    for (const [index, element] of pieces.entries()) {
      // Space below its last block belongs to it.
      const room = document.createElement('div')
      room.style.display = 'flow-root'
      element.style.contentVisibility = 'visible'
      setUpright(element)
      room.append(element)
      shell.replaceChildren(room)
      await visit({ element, top, origin: { x, y } }, index / pieces.length)
      top += room.getBoundingClientRect().height
    }
  } finally {
    stage.remove()
  }
}

/** Colours that reach over the end of a page stop there, and go on on the next one. */
function placeOnSheets(
  painted: Painted,
  sheets: Sheet[],
  from: number,
  add: (sheet: number, item: Painted) => void,
): void {
  let index = from
  while (index > 0 && (sheets[index]?.top ?? 0) > painted.y) index -= 1
  while (index + 1 < sheets.length && (sheets[index + 1]?.top ?? 0) <= painted.y) index += 1
  const reachesOn = painted.height > 0 && (painted.kind === 'fill' || painted.kind === 'line')
  for (let sheet = sheets[index]; sheet; index += 1, sheet = sheets[index]) {
    const { pages, top } = sheet
    const end = top + pages.height - pages.bottom
    const isWhole = !reachesOn || painted.y + painted.height <= top + pages.height
    const y = isWhole && painted.y >= top ? painted.y : Math.max(painted.y, top + pages.top)
    const bottom = isWhole ? painted.y + painted.height : end
    if (bottom >= y || !reachesOn) add(index, { ...painted, y, height: reachesOn ? bottom - y : painted.height })
    if (isWhole) return
  }
}

/** Counts from the top left corner of its own sheet. */
function onSheet(item: Painted, { top, pages }: Sheet, widest: number): Painted {
  const [x, y] = [(widest - pages.width) / 2, top]
  const moved = { ...item, x: item.x - x, y: item.y - y }
  const turn = item.turn && { ...item.turn, x: item.turn.x - x, y: item.turn.y - y }
  return moved.kind === 'text' ? { ...moved, baseline: moved.baseline - y, turn } : { ...moved, turn }
}

/** Above the first note of a page, and above the first one behind the text. */
function noteLine(note: HTMLElement, { x, y, width }: { x: number; y: number; width: number }): Painted[] {
  const isFirst = note.classList.contains('is-first-note')
  const isBehindText = note.dataset.noteType === 'endnote' && getComputedStyle(note).backgroundImage !== 'none'
  if (!isFirst && !isBehindText) return []
  const line = { kind: 'line' as const, thickness: 1, color: { r: 0.54, g: 0.56, b: 0.61 } }
  return [{ ...line, x, y: isFirst ? y - 7 : y + 8, width: Math.min(192, width), height: 0 }]
}

type Drawn = {
  copy: HTMLElement
  sheets: Sheet[]
  name: string
  signal?: AbortSignal
  onProgress?: (share: number) => void
}

/** All pages of a document as they are seen, ready for paper. */
export async function paintDocument({
  copy,
  sheets,
  name,
  signal,
  onProgress,
}: Drawn): Promise<AsyncIterable<PaintedPage>> {
  const widest = Math.max(...sheets.map(({ pages }) => pages.width))
  const texts: Painted[][] = sheets.map(() => [])
  let latest = 0
  const add = (items: Painted[], down: number) => {
    for (const item of items) {
      const moved = item.kind === 'text' ? { ...item, baseline: item.baseline + down } : item
      const turn = item.turn && { ...item.turn, y: item.turn.y + down }
      placeOnSheets({ ...moved, y: item.y + down, turn }, sheets, latest, (index, placed) => {
        latest = index
        const sheet = sheets[index]
        if (sheet) texts[index]?.push(onSheet(placed, sheet, widest))
      })
    }
  }
  await visitPieces(copy, sheets, async ({ element, top, origin }, share) => {
    const slicing = { signal, onProgress: () => onProgress?.(share) }
    if (element.dataset.type !== 'notes') return add(await inSlices(paintMarkup(element, origin), slicing), top)
    for (const note of element.querySelectorAll<HTMLElement>('[data-note-id]')) {
      const box = note.getBoundingClientRect()
      const line = noteLine(note, { x: box.left - origin.x, y: box.top - origin.y, width: box.width })
      const painted = await inSlices(paintMarkup(note, origin), slicing)
      // Footnotes have their places on all sheets already.
      add([...line, ...painted], getComputedStyle(note).position === 'absolute' ? 0 : top)
    }
    return undefined
  })

  async function* pages(): AsyncGenerator<PaintedPage> {
    let index = 0
    for await (const page of paintSheets(sheets, name, signal)) {
      yield { ...page, text: texts[index] ?? [] }
      index += 1
    }
  }
  return pages()
}
