import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignMetadata } from './design'

/** The drawing that is all there is on a page. */
function drawingOf({ elements, width, height }: DesignPage): CanvasElement | undefined {
  const [only, ...others] = elements
  if (!only?.svgContent || others.length || only.svgPathData || only.rotation || only.fill || only.visible === false) {
    return undefined
  }
  const { x = 0, y = 0, width: wide = 0, height: high = 0 } = only
  const isWhole = Math.abs(x) < 1 && Math.abs(y) < 1 && Math.abs(wide - width) < 1 && Math.abs(high - height) < 1
  return isWhole && (only.type === 'shape' || only.type === 'svg-path') ? only : undefined
}

/** Elements keep the ids that they have in their drawing, by which a design knows them, as long as no other one has them. */
function namer(taken: Set<string>, known: Record<string, string> = {}) {
  return (svgId: string | undefined) => {
    const id = svgId && (known[svgId] ?? svgId)
    if (!id || taken.has(id)) return crypto.randomUUID()
    taken.add(id)
    return id
  }
}

/** All others are called by their place: whoever opens the same design has to find the same elements in it. */
function withSteadyIds(elements: CanvasElement[], pageId: string, named: Set<string>): CanvasElement[] {
  const ids = new Map(elements.map(({ id }, place) => [id, named.has(id) ? id : `${pageId}-${place + 1}`]))
  const steady = (id: string) => ids.get(id) ?? id
  return elements.map((element) => {
    const { id, parentId, children, mask } = element
    return {
      ...element,
      id: steady(id),
      ...(parentId && { parentId: steady(parentId) }),
      ...(children && { children: children.map(steady) }),
      ...(mask?.nodeId && { mask: { ...mask, nodeId: steady(mask.nodeId) } }),
    }
  })
}

/**
 * Pages that are one drawing become pages of elements, with the movements that the design knows for them. All others stay
 * the very same, and so does a drawing that cannot be read.
 */
export async function openDrawings(pages: DesignPage[], metadata: DesignMetadata): Promise<DesignPage[]> {
  if (!pages.some(drawingOf)) return pages
  const [{ parseSVGToWYSIWYG }, { applyPageAnimations }] = await Promise.all([
    import('~/shared/drawing/svg/convertSvg'),
    import('~/shared/drawing/svg/pageAnimations'),
  ])
  const taken = new Set(pages.flatMap(({ elements }) => elements.map(({ id }) => id)))
  const opened: DesignPage[] = []
  for (const page of pages) {
    const drawing = drawingOf(page)
    const idOf = namer(taken, metadata.svgElementIdMap)
    const scaleOf = (width: number, height: number) => Math.min(page.width / width, page.height / height)
    const found =
      drawing?.svgContent &&
      (await parseSVGToWYSIWYG(drawing.svgContent, { idOf, scaleOf }).catch((error: unknown) => {
        console.warn(`[CanvasTemplates] Failed to convert SVG for page "${page.name}":`, error)
      }))
    // Of a drawing of another site's pictures, or of one that is a single piece, nothing is won.
    const isOpen = found && (found.elements.length > 1 || found.elements.some(({ svgContent }) => !svgContent))
    if (!isOpen) opened.push(page)
    else {
      const elements = found.elements.filter(({ imageSrc = '' }) => !/^(https?:)?\/\//.test(imageSrc))
      const background = found.background ? { ...found.background, id: `${page.id}-background` } : page.background
      opened.push({ ...page, elements: withSteadyIds(elements, page.id, taken), background })
    }
  }
  const keys = new Map(pages.map(({ id }, place) => [place, id]))
  const animated = applyPageAnimations(opened, metadata, keys)
  return animated.map((page, place) => (opened[place] === pages[place] ? (pages[place] ?? page) : page))
}
