import { createProjectFromVideo } from './createProjectFromVideo'
import { pendingImportProject } from './pendingImportProject'
import { extractVideoMetadata, generateVideoThumbnail } from './videoMetadata'

/** Makes a film of the recording that an address names by `src` and `title`. False where it names none. */
export async function importRecordingFromQuery(query: string): Promise<boolean> {
  const search = new URLSearchParams(query)
  const src = search.get('src')
  if (!src) return false
  const title = search.get('title') || 'Recording'
  const [metadata, thumbnail] = await Promise.all([extractVideoMetadata(src), generateVideoThumbnail(src)])
  const { width, height } = metadata
  pendingImportProject.current = createProjectFromVideo(title, src, metadata, thumbnail, { width, height }, 30)
  return true
}
