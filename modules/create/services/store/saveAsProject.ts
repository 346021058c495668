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
  from: Design & { source_template_id?: string | null },
  content: object,
  figures?: SavedFigures,
): Promise<void> {
  const { workspace_id, folder_id, product_mode, kind: project_type } = from
  const product = { project_type, product_mode: product_mode ?? undefined }
  // What a template fixes of a document holds its copies, too.
  const template = project_type === 'document' && from.source_template_id
  const begun = template ? { source_template_id: template } : {}
  await createDesignProject({ id, name, workspace_id, folder_id, ...product, ...begun, begins: 'copied' })
  const { outcome } = await saveDesign(
    { id, workspace_id, kind: project_type, current_version: null },
    content,
    figures,
  )
  if (outcome === 'failed') throw new Error('The copy could not be saved')
}
