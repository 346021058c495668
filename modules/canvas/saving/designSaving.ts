import type { StoreMedia } from '~/modules/canvas/import/finishPages'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import { hasOwnPictures } from '~/shared/drawing/svg/ownPictures'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { fontsOf } from '~/shared/drawing/page/drawPagePicture'
import { withUsedFonts } from '~/shared/drawing/page/pageFonts'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { contentOf, type Design, type DesignContent, type DesignMetadata } from '~/shared/drawing/stored/design'
import { createDesignProject } from '~/modules/create/services/createDesignProject'

type OpenContent = Pick<OpenDesign, 'store' | 'metadata'>

/** What is only seen until it is stored has an address that nobody else could open. */
const isOnlySeen = ({ imageSrc }: CanvasElement) => !!imageSrc?.startsWith('blob:')

function pagesToSave(pages: DesignPage[]): DesignPage[] {
  if (!pages.some(({ elements }) => elements.some(isOnlySeen))) return pages
  const kept = (element: CanvasElement) => (isOnlySeen(element) ? { ...element, imageSrc: undefined } : element)
  return pages.map((page) => ({ ...page, elements: page.elements.map(kept) }))
}

/** Drawings of older designs have become elements when they were opened: stored beside them they would come back. */
export function contentToSave(
  design: Design,
  { pages, metadata }: { pages: DesignPage[]; metadata: DesignMetadata },
): DesignContent {
  const { legacy_svg_pages: _, metadata: __, ...content } = contentOf(design)
  return { ...content, designMetadata: metadata, pages: pagesToSave(pages).map((page) => withUsedFonts(page, fontsOf)) }
}

/** Pictures of older drawings are stored as files with the first change of a design, which then names them. */
export function createPictureStore(storeMedia: StoreMedia) {
  const known = new Map<string, UploadedMedia>()
  return async (content: DesignContent): Promise<DesignContent> => {
    if (!content.pages?.some(({ elements }) => elements.some(hasOwnPictures))) return content
    const { storePictures } = await import('~/shared/drawing/svg/storePictures')
    const pages: DesignPage[] = []
    try {
      for (const page of content.pages) {
        const isStored = !page.elements.some(hasOwnPictures)
        const { elements } = isStored ? page : await storePictures(page.elements, storeMedia, known)
        pages.push({ ...page, elements })
      }
    } catch (error) {
      // The work is worth more than the place of its pictures, which the next save tries again.
      console.warn('The pictures of a drawing could not be stored:', error)
      return content
    }
    return { ...content, pages }
  }
}

type Copy = { id: string; name: string; design: Design; open: OpenContent }

/** Keeps work as a design of its own, beside the one that it comes from. Repeated with the same id it makes no second one. */
export async function saveAsCopy({ id, name, design, open }: Copy): Promise<void> {
  const { workspace_id, project_type, product_mode, book_type, folder_id } = design
  const pages = open.store.pages.get()
  const { width = 1080, height = 1080 } = pages[0] ?? {}
  const kind = {
    project_type: project_type ?? undefined,
    product_mode: product_mode ?? undefined,
    book_type: book_type ?? undefined,
    folder_id,
  }
  await createDesignProject({
    id,
    name,
    workspace_id,
    ...kind,
    width,
    height,
    pages,
    designMetadata: open.metadata.get(),
    begins: 'copied',
  })
}
