import { createDesignProject } from '~/modules/create/services/createDesignProject'
import type { Design } from '~/shared/drawing/stored/design'
import { saveDesign, type SavedFigures } from './saveDesign'

/**
 * Keeps what an editor holds as a project of its own, beside the one that it comes from. Repeated with the same id it makes
 * no second one.
 */
export async function saveAsProject(
  id: string,
  name: string,
  from: Design,
  content: object,
  figures?: SavedFigures,
): Promise<void> {
  const { workspace_id, folder_id, product_mode, kind: project_type } = from
  const product = { project_type, product_mode: product_mode ?? undefined }
  await createDesignProject({ id, name, workspace_id, folder_id, ...product })
  const { outcome } = await saveDesign(
    { id, workspace_id, kind: project_type, current_version: null },
    content,
    figures,
  )
  if (outcome === 'failed') throw new Error('The copy could not be saved')
}
