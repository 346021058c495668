import type { DesignPage } from '~/modules/create/canvas/document/design'
import { createObservable, type Observable } from '~/modules/create/canvas/document/observable'
import { contentOf, type Design, type DesignContent, metadataOf } from '~/modules/create/designs/store/design'
import { saveDesign } from '~/modules/create/designs/store/saveDesign'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { omnarFetch } from '~/packages/db/omnarFetch'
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
export function contentToSave(design: Design, pages: DesignPage[]): DesignContent {
  const { legacy_svg_pages: _, metadata: __, ...content } = contentOf(design)
  return { ...content, designMetadata: metadataOf(contentOf(design)), pages }
}

export function createDesignSaving(
  design: Design,
  region: string | undefined,
  pages: () => DesignPage[],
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
      const content = contentToSave(design, pages())
      const result = await saveDesign({ id, workspace_id, region, current_version: version }, content)
      if (result.outcome === 'saved') version = result.version_number
      isOutdated.set(result.outcome === 'newer')
      return result.outcome === 'saved'
    },
  }
}

type Copy = { id: string; name: string; design: Design; pages: DesignPage[] }

/** Keeps work as a design of its own, beside the one that it comes from. Repeated with the same id it makes no second one. */
export async function saveAsCopy({ id, name, design, pages }: Copy): Promise<void> {
  const { workspace_id, project_type, product_mode, folder_id, canvas_width, canvas_height } = design
  const { designMetadata } = contentToSave(design, pages)
  const size = { width: canvas_width ?? undefined, height: canvas_height ?? undefined }
  const kind = { project_type: project_type ?? undefined, product_mode, folder_id }
  const body = { id, name, workspace_id, ...kind, ...size, pages, designMetadata }
  const answer = await omnarFetch('projects-api', { tenantId: workspace_id, body })
  if (!answer.ok) throw new Error(errorMessageOf(await answer.json().catch(() => undefined)))
}

export async function renameDesign(id: string, name: string): Promise<void> {
  const rows = backendClient.from('workspace_design_projects')
  const { data } = await rows.update({ name }).eq('id', id).select('id').throwOnError()
  // Rows that this person may not change are passed over without an error.
  if (!data.length) throw new Error('This design is not here to be renamed')
}
