import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { framesOn } from '~/shared/drawing/page/framesOn'
import type { Box } from '~/shared/drawing/page/element'
import { asProjectKind } from '~/shared/editor/projects/projectKinds'
import type { SharedDesign } from '~/shared/sharing/openShare'
import { contentOf, type Design, metadataOf } from '~/shared/drawing/stored/design'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'

/** The same as an answer carries it: older designs keep their pages in other forms, and fields may be missing. */
export type SharedDesignRow = Pick<Design, 'id' | 'name'> & Partial<Omit<SharedDesign, 'pages_json' | 'kind'> & Design>

export function normalizeSharedDesign(row: SharedDesignRow): SharedDesign {
  const { pages, legacy_svg_pages: drawings } = contentOf(row)
  const hasPages = [pages, drawings].some((list) => Array.isArray(list) && list.length > 0)
  return {
    id: row.id,
    name: row.name,
    kind: asProjectKind(row.kind),
    text: typeof row.pages_json === 'string' ? row.pages_json : '',
    stored: row.pages_json,
    page_settings: row.page_settings,
    pages_json: hasPages ? pagesOf({ workspace_id: '', updated_at: '', ...row }) : [],
    designMetadata: metadataOf(contentOf(row)),
    canvas_width: row.canvas_width ?? 0,
    canvas_height: row.canvas_height ?? 0,
    thumbnail_url: row.thumbnail_url ?? null,
    content_storage_key: row.content_storage_key ?? null,
    owner_name: row.owner_name ?? null,
    owner_address: row.owner_address ?? null,
    workspace: row.workspace ?? { name: '' },
    fonts: row.fonts ?? [],
  }
}

/** What visitors look at one at a time: a page, or one of the frames laid out on it. */
export type PresenterScreen = { key: string; pageIndex: number; frame?: Box & { id: string } }

/** A frame that only keeps its members in line is a part of its page. */
const isScreen = ({ type, parentId, autoLayout, frameConfig }: CanvasElement) =>
  !parentId && (type === 'section' || (type === 'frame' && (!autoLayout || !!frameConfig?.isTopLevel)))

function framesOf(page: DesignPage): (Box & { id: string })[] {
  // The sections of a whiteboard belong together, and it has no frames.
  if (page.isEndless) return framesOn(page)
  return page.elements
    .filter(isScreen)
    .map(({ id, x = 0, y = 0, width = 0, height = 0 }) => ({ id, x, y, width, height }))
    .filter(({ width, height }) => width > 0 && height > 0)
    .sort((first, second) => first.y - second.y || first.x - second.x)
}

/** A page with several frames shows them one after the other, from top to bottom. */
export function buildPresenterScreens(pages: DesignPage[]): PresenterScreen[] {
  return pages.flatMap((page, pageIndex): PresenterScreen[] => {
    const frames = framesOf(page)
    if (frames.length < 2) return [{ key: page.id, pageIndex }]
    return frames.map((frame) => ({ key: `${page.id}:${frame.id}`, pageIndex, frame }))
  })
}

/** The part of its page that a screen shows. */
export function boxOfScreen({ frame }: PresenterScreen, page: DesignPage): Box {
  const { width, height, origin = { x: 0, y: 0 } } = framedPage(page)
  return frame ?? { ...origin, width, height }
}

const isWithin = ({ x, y, width, height }: Box, left: number, top: number) =>
  left >= x && top >= y && left <= x + width && top <= y + height

/** The screen that shows a point of a page; the first of that page for a point between its frames. */
export function screenAt(
  screens: PresenterScreen[],
  pages: DesignPage[],
  pageId: string | undefined,
  position?: { x: number; y: number },
): PresenterScreen | undefined {
  const ofPage = screens.filter((screen) => pages[screen.pageIndex]?.id === pageId)
  return (position && ofPage.find(({ frame }) => frame && isWithin(frame, position.x, position.y))) ?? ofPage[0]
}
