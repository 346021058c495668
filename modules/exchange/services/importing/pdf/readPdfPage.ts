/*
 * Turns one page of a PDF into elements that can be edited, with their picture files and a
 * background colour. The marks from readMarks are sorted by kind: paths become shapes, pictures
 * become images, text goes through textElements, and what is left is drawn into pictures by
 * drawForeign. Each result keeps the index of its operator, and sorting by it at the end restores
 * the stacking of the page. Links come last, as they are looked up among the finished elements.
 * The result is undefined when a page has too many parts to be worth taking apart.
 */
import type { PDFPageProxy } from 'pdfjs-dist'
import type { OwnTypefaces } from '~/modules/exchange/services/importing/ownTypefaces'
import { elementLink } from '~/shared/drawing/elements/elementLink'
import type { PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import { applyMatrix, type Box } from '~/shared/drawing/vectors/geometry'
import { isAxisAlignedRectPath } from '~/shared/drawing/vectors/paths/pathBoxes'
import { drawForeign } from './drawForeign'
import { boxOfPath } from './pdfClips'
import type { PdfMark } from './pdfMarks'
import { readMarks } from './readMarks'
import { fileOfCanvas, pictureElement } from './pdfPictures'
import { covers, shapeElement } from './pdfShapes'
import { type PlacedElement, textElements } from './pdfTexts'

/**
 * Elements are ordered from the lowest to the topmost, and files uses their ids as keys.
 */
export type EditablePage = {
  elements: CanvasElement[]
  background?: PageBackground
  /** Pictures by their elements, still to be stored. */
  files: Map<string, File>
  /** How many things came as a picture that are none. */
  simplified: number
}

type Reading = {
  page: PDFPageProxy
  /** Pixels of a design for one unit of the file. */
  scale: number
  name: string
  isShown: (layer: unknown) => boolean
  signal?: AbortSignal
  /** Without them the nearest ones stand for those that nobody here has. */
  typefaces?: OwnTypefaces
}

/** With more of these a page is a picture as a whole. */
const mostForeign = 12
const mostElements = 6000

type Foreign = Extract<PdfMark, { kind: 'foreign' }>

/** Neighbours that only the reader can draw are one picture. */
function groupsOf(marks: PdfMark[]): Foreign[][] {
  // Any other mark in between closes a group, since it has to keep its place in the stack. Two
  // foreign marks, a text and one more foreign mark give two groups, of two and of one.
  const groups: Foreign[][] = []
  let isOpen = false
  for (const mark of marks) {
    if (mark.kind === 'foreign' && isOpen) groups.at(-1)?.push(mark)
    else if (mark.kind === 'foreign') groups.push([mark])
    isOpen = mark.kind === 'foreign'
  }
  return groups
}

/** The colour that fills the whole page before anything else. */
function groundOf([first]: PdfMark[], page: Box): string | undefined {
  // Only the very first mark can be the ground. A line, some transparency, a blend or a fill that
  // is no plain string rules it out, as does a page without marks.
  if (first?.kind !== 'path' || first.line || first.cover < 1 || first.blend || typeof first.fill !== 'string')
    return undefined
  const box = boxOfPath(first.path)
  return box && covers(box, page, 1) && isAxisAlignedRectPath(first.path.commands) ? first.fill : undefined
}

async function addLinks({ page, scale }: Reading, elements: CanvasElement[]): Promise<void> {
  const [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0] = page.getViewport({ scale }).transform
  for (const { subtype, url, rect } of await page.getAnnotations()) {
    const href = subtype === 'Link' && typeof url === 'string' ? elementLink(url) : undefined
    if (!href) continue
    const [x0 = 0, y0 = 0, x1 = 0, y1 = 0]: number[] = rect
    // The middle of the link decides, turned from units of the file into pixels of the design by
    // the matrix of the viewport.
    const { x, y } = applyMatrix({ a, b, c, d, e, f }, { x: (x0 + x1) / 2, y: (y0 + y1) / 2 })
    // Searching from the end finds the topmost element under that point; a link that hits none is
    // dropped.
    const hit = elements.findLast((element) => {
      const { x: left = 0, y: top = 0, width = 0, height = 0 } = element
      return left <= x && x <= left + width && top <= y && y <= top + height
    })
    if (hit) hit.href = href
  }
}

/** What stands on a page, to be worked on: words as words, shapes as shapes. Undefined for one that is better kept as a picture. */
export async function readPdfPage(reading: Reading): Promise<EditablePage | undefined> {
  const { page, scale, name, isShown, signal, typefaces } = reading
  const breathe = createBreather(signal)
  const { width, height } = page.getViewport({ scale })
  const pageBox = { x: 0, y: 0, width, height }
  const operators = await page.getOperatorList()
  const marks = await readMarks({ page, scale, isShown, operators, breathe })
  const files = new Map<string, File>()
  const placed: PlacedElement[] = []
  const ground = groundOf(marks, pageBox)
  const foreign: PdfMark[] = []
  // The ground is left out here because it comes back as the background.
  for (const mark of ground ? marks.slice(1) : marks) {
    await breathe()
    if (mark.kind === 'path') {
      const element = shapeElement(mark, pageBox)
      if (element) placed.push({ element, index: mark.index })
    } else if (mark.kind === 'picture') {
      const drawn = await pictureElement(mark, page, pageBox, `${name}, ${files.size + 1}`)
      // Undefined means that the picture could not be made into an element, so it is drawn with
      // the foreign marks; an unseen one is dropped altogether.
      if (drawn === undefined) foreign.push(mark)
      else if (drawn !== 'unseen') {
        files.set(drawn.element.id, drawn.file)
        placed.push({ element: drawn.element, index: mark.index })
      }
    }
  }
  // Grouping runs over all marks, so that those which became elements still part the groups. A
  // picture that failed joins its foreign neighbours, with no parts of its own.
  const groups = groupsOf(
    marks.map((mark) => (foreign.includes(mark) ? { ...mark, kind: 'foreign', parts: [] } : mark)),
  )
  // Checked before the costly drawing: 12 groups still pass, 13 don't. Texts are not counted in
  // placed yet.
  if (groups.length > mostForeign || placed.length > mostElements) return undefined
  for (const group of groups) {
    const indexes = group.map(({ index }) => index)
    const drawn = await drawForeign(page, scale, operators, [...indexes, ...group.flatMap(({ parts }) => parts)])
    if (!drawn) continue
    const element: CanvasElement = { id: crypto.randomUUID(), type: 'image', name, ...drawn.box, objectFit: 'fill' }
    files.set(element.id, await fileOfCanvas(drawn.canvas, `${name}, ${files.size + 1}`))
    // A group lies as high as its topmost mark.
    placed.push({ element, index: Math.max(...indexes) })
  }
  placed.push(
    ...(await textElements(
      marks.filter((mark) => mark.kind === 'text'),
      typefaces,
    )),
  )
  // Texts and groups were added after the shapes, so only this sort puts them in their places
  // between them.
  const elements = placed.toSorted((one, other) => one.index - other.index).map(({ element }) => element)
  await addLinks(reading, elements)
  return { elements, files, simplified: groups.length, ...(ground && { background: { type: 'color', color: ground } }) }
}
