import type { PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignContent, LegacySvgPage, StoredPage } from './design'
import { readSvgIntrinsicSize } from './sourcePxPerInch'

type LegacyMaterial = Pick<DesignContent, 'legacy_svg_pages' | 'legacy_source' | 'fonts_unresolved'>

const most = 24
const kept = new Map<string, LegacyMaterial>()

/** Keeps the drawings that an older design was made from, for as long as the page lives. */
export function cacheLegacySvgPages(designId: string, content: DesignContent | null | undefined): void {
  if (!designId) return
  kept.delete(designId)
  const { legacy_svg_pages, legacy_source, fonts_unresolved } = content ?? {}
  if (!Array.isArray(legacy_svg_pages) || legacy_svg_pages.length === 0) return
  kept.set(designId, {
    legacy_svg_pages,
    ...(legacy_source ? { legacy_source } : {}),
    ...(fonts_unresolved?.length && { fonts_unresolved }),
  })
  const [oldest] = kept.keys()
  if (kept.size > most && oldest !== undefined) kept.delete(oldest)
}

export const getCachedLegacySvgPages = (designId: string): LegacyMaterial => ({ ...kept.get(designId) })

const drawingOf = ({ svg_content, svg }: LegacySvgPage) => svg_content || svg

/** The drawing of a page: by its number, and by its place only among entries without a number. */
function drawingsOf(legacy: LegacySvgPage[]): (place: number) => string | undefined {
  const isNumbered = ({ page_num }: LegacySvgPage) => Number(page_num) > 0
  const byNumber = new Map(legacy.filter(isNumbered).map((entry) => [Number(entry.page_num), drawingOf(entry)]))
  return (place) => {
    const entry = legacy[place]
    return byNumber.get(place + 1) ?? (entry && !isNumbered(entry) ? drawingOf(entry) : undefined)
  }
}

type ParsedPage = { elements: CanvasElement[]; width?: number; height?: number; background?: PageBackground }

/** The whole drawing as one element, which can be moved and scaled. */
function asOneElement(svg: string, page: StoredPage): ParsedPage {
  const { width, height } = readSvgIntrinsicSize(svg) ?? page
  const box = { x: 0, y: 0, width, height }
  return {
    elements: [{ id: `${page.id}-drawing`, type: 'shape', name: page.name, ...box, svgContent: svg }],
    width,
    height,
  }
}

/** Turns pages that hold only a drawing into pages with elements. Pages that have elements stay as they are. */
export function convertLegacySvgPages(pages: StoredPage[], content: DesignContent): StoredPage[] {
  const legacy = Array.isArray(content.legacy_svg_pages) ? content.legacy_svg_pages : []
  const drawingAt = drawingsOf(legacy)
  const converted = pages.map((page, place) => {
    const svg = page.elements?.length ? undefined : drawingAt(place) || page.svg
    if (!svg) return page
    const { svg: _, ...rest } = page
    const parsed = asOneElement(svg, page)
    return { ...rest, ...parsed, width: parsed.width ?? page.width, height: parsed.height ?? page.height }
  })
  return converted.some((page, place) => page !== pages[place]) ? converted : pages
}

/** A page of the oldest templates: its number, and the drawing that it is. */
type PageReference = { id?: string; page_number?: number; content_ref: string }

const isReference = (page: unknown): page is PageReference =>
  typeof page === 'object' && page !== null && 'content_ref' in page && typeof page.content_ref === 'string'

/** Pages that only refer to drawings, as pages with one drawing each; those of today stay as they are. */
export function pagesOfReferences(stored: unknown[], usual: { width: number; height: number }): StoredPage[] {
  const references = stored.filter(isReference)
  if (!references.length) return stored as StoredPage[]
  const numberOf = ({ page_number }: PageReference) => page_number ?? 0
  return references
    .filter(({ content_ref }) => content_ref)
    .toSorted((one, other) => numberOf(one) - numberOf(other))
    .map(({ id, page_number = 1, content_ref: svg }, index) => {
      const [, , width = 0, height = 0] = (/\sviewBox\s*=\s*["']([^"']*)["']/i.exec(svg)?.[1] ?? '')
        .trim()
        .split(/[\s,]+/)
        .map(Number)
      const size = width > 0 && height > 0 ? { width, height } : (readSvgIntrinsicSize(svg) ?? usual)
      return { id: id ?? `page-${index + 1}`, name: `Page ${page_number}`, ...size, elements: [], svg }
    })
}
