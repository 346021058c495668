import { designThumbnailUrl } from '~/shared/editor/thumbnails/storeThumbnail'
import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'

type SavedDesign = {
  id: string
  name: string
  workspace_id: string
  product_mode?: string | null
  folder_id?: string | null
}

/** Lists a saved design once among the files of its workspace, however often it is saved. A failure harms no save. */
export async function syncDesignToAssetLibrary(design: SavedDesign): Promise<void> {
  const { id, name, workspace_id, product_mode } = design
  const userId = getOmnarSession()?.user_id
  if (product_mode === 'template' || !userId) return
  const source_integration = product_mode === 'presentation' ? 'presentation_editor' : 'design_editor'
  const thumbnail_url = designThumbnailUrl(id, workspace_id)
  const mirror = { workspace_id, source_id: id, source_integration }
  try {
    const { data: updated } = await backendClient
      .from('assets')
      .update({ name, thumbnail_url })
      .match(mirror)
      .select('id')
      .throwOnError()
    if (updated.length > 0) return
    const owner = { p_workspace_id: workspace_id, p_user_id: userId }
    const folder_id = design.folder_id ?? (await backendClient.rpc('ensure_personal_folder', owner).throwOnError()).data
    if (!folder_id) return
    const address = `/create/editor?design=${id}`
    const row = {
      ...mirror,
      user_id: userId,
      folder_id,
      name,
      type: 'document',
      url: address,
      web_edit_url: address,
      thumbnail_url,
      size: 0,
      metadata: { source: source_integration },
    }
    // It may be listed meanwhile from another tab, or in the folder of a colleague, which stays theirs.
    await backendClient
      .from('assets')
      .upsert(row, { onConflict: 'workspace_id,source_integration,source_id', ignoreDuplicates: true })
      .throwOnError()
  } catch (error) {
    console.warn('[useCanvasDesign] DAM sync error:', error)
  }
}
