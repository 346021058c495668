import type { CanvasElement } from '~/shared/drawing/page/element'
import { identity, unionOf } from '~/shared/drawing/vectors/geometry'
import { readSvg } from '~/shared/drawing/vectors/svg/readSvg'
import { descendantsOf, type SvgNode } from '~/shared/drawing/vectors/svg/svgNode'
import { inSlices, type Slicing } from './inSlices'
import { round } from './placeBox'
import { findSvgPageRoots, readSvgPage, type Reading, type SvgPage } from './svgPages'

export type SvgImportOptions = Slicing & {
  /** One page, whatever the drawing says of artboards. */
  splitPages?: boolean
  /** Added to the place of each element. */
  offsetX?: number
  offsetY?: number
  /** Of how many commands a path may be, for its points to be edited. */
  maxComplexity?: number
  /** How much larger a drawing of that size is to be. */
  scaleOf?: (width: number, height: number) => number
  /** The id of an element, by that which it has in the drawing. */
  idOf?: (svgId: string | undefined) => string
}

const newId = () => crypto.randomUUID()

const longestWait = 3000

/** Texts are measured in their own fonts, as far as these come in time. */
async function fontsOf(nodes: SvgNode[]): Promise<void> {
  const lists = nodes.flatMap(({ attributes }) => attributes.get('font-family') ?? [])
  const families = new Set(lists.map((list) => list.split(',')[0]?.replaceAll(/["']/g, '').trim() ?? ''))
  if (typeof document === 'undefined' || !families.size) return
  const { ensureFontLoaded } = await import('~/shared/fonts/fontLoading')
  const loading = Promise.allSettled(Array.from(families, (family) => ensureFontLoaded(family)))
  await Promise.race([loading, new Promise((resolve) => setTimeout(resolve, longestWait))])
}

/** Reading the markup is the first third of the work, its parts are the rest. */
async function readPages(markup: string, hasBackground: boolean, options: SvgImportOptions): Promise<SvgPage[]> {
  const { splitPages = true, scaleOf, maxComplexity, idOf = newId, signal, onProgress } = options
  const tell = (from: number, length: number) => (share: number) => onProgress?.(from + Math.min(1, share) * length)
  const root = await inSlices(readSvg(markup), { signal, onProgress: tell(0, 0.3) })
  const nodes = [root, ...descendantsOf(root)]
  await fontsOf(nodes)
  const parts = nodes.length
  const reading: Reading = {
    maxComplexity,
    hasBackground,
    idOf: (node: SvgNode) => idOf(node.attributes.get('id')),
    matrix(width, height) {
      const scale = width && height ? (scaleOf?.(width, height) ?? 1) : 1
      return scale === 1 ? identity : { ...identity, a: scale, d: scale }
    },
  }
  const pages: SvgPage[] = []
  let done = 0
  for (const page of splitPages ? findSvgPageRoots(root) : [root]) {
    const own = Array.from(descendantsOf(page)).length
    const progress = (count: number) => tell(0.3, 0.7)((done + Math.min(count, own)) / parts)
    pages.push(await inSlices(readSvgPage(root, page, reading), { signal, onProgress: progress }))
    done += own
  }
  return pages
}

const movedBy = (elements: CanvasElement[], x: number, y: number): CanvasElement[] =>
  x || y
    ? elements.map((element) =>
        element.parentId ? element : { ...element, x: (element.x ?? 0) + x, y: (element.y ?? 0) + y },
      )
    : elements

/** The artboards of a drawing as pages, in their order, each with its own size and background. */
export async function convertSvgToPages(markup: string, options: SvgImportOptions = {}): Promise<{ pages: SvgPage[] }> {
  return { pages: await readPages(markup, true, options) }
}

/** The elements of a drawing that is one page, with its size and background where it has them. */
export async function parseSVGToWYSIWYG(
  markup: string,
  { offsetX = 0, offsetY = 0, ...options }: SvgImportOptions = {},
): Promise<SvgPage> {
  const [page] = await readPages(markup, true, { ...options, splitPages: false })
  if (!page) throw new Error('The drawing has no page')
  return { ...page, elements: movedBy(page.elements, offsetX, offsetY) }
}

/** A drawing to be put onto a page: one element, or one group that opens into its shapes. */
export async function convertSvgForCanvasDrop(
  markup: string,
  offsetX = 0,
  offsetY = 0,
  options: SvgImportOptions = {},
): Promise<CanvasElement[]> {
  const [page] = await readPages(markup, false, { ...options, splitPages: false })
  const elements = movedBy(page?.elements ?? [], offsetX, offsetY)
  const tops = elements.filter(({ parentId }) => !parentId)
  const box = unionOf(tops.map(({ x = 0, y = 0, width = 0, height = 0 }) => ({ x, y, width, height })))
  if (tops.length < 2 || !box) return elements
  const group: CanvasElement = {
    id: newId(),
    type: 'group',
    ...box,
    name: 'SVG Group',
    children: tops.map(({ id }) => id),
  }
  // Members count from their group.
  const members = movedBy(elements, -box.x, -box.y).map((element) =>
    element.parentId ? element : { ...element, x: round(element.x ?? 0), y: round(element.y ?? 0), parentId: group.id },
  )
  return [group, ...members]
}
