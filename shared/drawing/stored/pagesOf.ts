import { withConnectorWays } from '~/shared/drawing/elements/connector/syncConnectorBounds'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { normalizeImageClipRadii } from './imageClipRadii'
import { convertLegacySvgPages } from './legacySvgPages'
import { convertPlainTexts } from './plainTexts'
import { normalizePages } from './normalizePages'
import { contentOf, type Design, type DesignContent, type StoredPage } from './design'

/** Older designs may have nothing but drawings, and new ones nothing at all. Two people who open one see the same pages. */
function firstPages({ legacy_svg_pages: legacy }: DesignContent, design: Design): StoredPage[] {
  const width = design.canvas_width ?? design.width ?? 1080
  const height = design.canvas_height ?? design.height ?? 1080
  const count = Array.isArray(legacy) ? Math.max(1, legacy.length) : 1
  return Array.from({ length: count }, (_, index) => {
    return { id: `${design.id}-${index + 1}`, name: `Page ${index + 1}`, width, height, elements: [] }
  })
}

/** How the row of a design names one that lies on a single page without an edge, with the tools of every other. */
export const openCanvas = 'quellis'

/** Of these the page goes on in all directions. */
export const isEndlessKind = (kind: string | null | undefined): boolean => kind === 'whiteboard' || kind === openCanvas

/** Older whiteboards are known by their kind alone. */
function withKind(pages: DesignPage[], { kind, project_type, product_mode }: Design): DesignPage[] {
  if (![kind, project_type, product_mode].some(isEndlessKind) || pages.every(({ isEndless }) => isEndless)) return pages
  return pages.map((page) => ({ ...page, isEndless: true }))
}

/** The pages of a stored design, as editors and viewers take them. */
export function pagesOf(design: Design): DesignPage[] {
  const content = contentOf(design)
  const stored = Array.isArray(content.pages) && content.pages.length > 0 ? content.pages : firstPages(content, design)
  const pages = normalizeImageClipRadii(convertPlainTexts(convertLegacySvgPages(normalizePages(stored), content)))
  return withConnectorWays(withKind(pages, design))
}
