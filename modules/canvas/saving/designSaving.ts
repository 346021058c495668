import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { createObservable, type Observable } from '~/modules/canvas/document/observable'
import { contentOf, type Design, type DesignContent, type DesignMetadata } from '~/modules/create/services/store/design'
import { saveDesign, type SavedDesign } from '~/modules/create/services/store/saveDesign'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import type { SaveResult } from './saveDocument'

export type DesignSaving = {
  /** The stored version that the open design goes on from. */
  version: () => number | null
  /** Goes on from an older version, as work does that was brought back. */
  continueFrom: (version: number | null) => void
  /** Somebody has saved a version that this work does not know. Nothing is written over it. */
  isOutdated: Observable<boolean>
  performSave: () => Promise<SaveResult>
}

/** Drawings of older designs have become elements when they were opened: stored beside them they would come back. */
function contentToSave(design: Design, pages: DesignPage[], designMetadata: DesignMetadata): DesignContent {
  const { legacy_svg_pages: _, metadata: __, ...content } = contentOf(design)
  return { ...content, designMetadata, pages }
}

export function createDesignSaving(
  design: Design,
  place: Pick<SavedDesign, 'region' | 'accessToken'>,
  { store, metadata }: Pick<OpenDesign, 'store' | 'metadata'>,
): DesignSaving {
  const isOutdated = createObservable(false)
  let version = design.current_version ?? null
  return {
    isOutdated,
    version: () => version,
    continueFrom(next) {
      version = next
    },
    async performSave() {
      if (isOutdated.get()) return false
      const { id, workspace_id } = design
      const content = contentToSave(design, store.pages.get(), metadata.get())
      const result = await saveDesign({ id, workspace_id, ...place, current_version: version }, content)
      if (result.outcome === 'saved') version = result.version_number
      isOutdated.set(result.outcome === 'newer')
      return result.outcome === 'saved'
    },
  }
}

type Copy = { id: string; name: string; design: Design; open: Pick<OpenDesign, 'store' | 'metadata'> }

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
  })
}
