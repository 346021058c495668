import { enqueueTemplatePrefetch } from '~/packages/core/templates/templatePrefetch'
import { backendClient } from '~/packages/db/backendClient'
import { templatePictureAddress } from '~/shared/drawing/templates/gallery/templatePictureAddress'

const mostPictures = 12
const warmed = new Set<string>()

/** Once for each collection, unless it could not be read. */
export async function warmThumbnails(workspaceId: string, collection: string, signal: AbortSignal): Promise<void> {
  if (warmed.has(collection)) return
  warmed.add(collection)
  const wish = { p_workspace_id: workspaceId, p_places: [collection], p_by_use: true, p_limit: mostPictures }
  const { data, error } = await backendClient.rpc('browse_templates', wish).abortSignal(signal)
  if (error) warmed.delete(collection)
  const pictures = (data ?? []).flatMap((row) => row.primary_thumbnail_ref || row.thumbnail_url || [])
  if (!signal.aborted) enqueueTemplatePrefetch(pictures.map(templatePictureAddress), { lookAhead: mostPictures })
}
