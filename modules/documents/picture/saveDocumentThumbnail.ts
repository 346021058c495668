import { updateProjectThumbnailUrl, uploadDesignThumbnail } from '~/shared/editor/thumbnails/storeThumbnail'
import { backendClient } from '~/packages/db/backendClient'

/** Keeps the picture by which lists show a document. A failure costs nothing but the picture. */
export async function saveDocumentThumbnail(id: string, picture: string, workspaceId: string): Promise<string | null> {
  try {
    const stored = await uploadDesignThumbnail(id, picture, workspaceId)
    if (!stored) console.warn('[doc-thumbnail] storage upload failed — saving the raw data URL instead')
    const address = stored ?? picture
    const { error } = await updateProjectThumbnailUrl(id, address, 'document')
    if (error) {
      console.warn('[doc-thumbnail] DB update failed:', error, { id, workspaceId })
      return null
    }
    // The same document among the files of the workspace, where it is listed there.
    await backendClient
      .from('assets')
      .update({ thumbnail_url: address })
      .match({ source_id: id, source_integration: 'doc_editor' })
    return address
  } catch (error) {
    console.warn('[doc-thumbnail] unexpected error:', error)
    return null
  }
}
