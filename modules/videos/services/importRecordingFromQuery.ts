import { createProjectFromVideo } from './createProjectFromVideo'
import { pendingImportProject } from './pendingImportProject'
import { extractVideoMetadata, generateVideoThumbnail } from './videoMetadata'

/** A film that shows one recording, in its own size. */
export async function filmOfRecording(src: string, title: string) {
  const [metadata, thumbnail] = await Promise.all([extractVideoMetadata(src), generateVideoThumbnail(src)])
  const { width, height } = metadata
  return createProjectFromVideo(title, src, metadata, thumbnail, { width, height }, 30)
}

/** Makes a film of the recording that an address names by `src` and `title`. False where it names none. */
export async function importRecordingFromQuery(query: string): Promise<boolean> {
  const search = new URLSearchParams(query)
  const src = search.get('src')
  if (!src) return false
  pendingImportProject.current = await filmOfRecording(src, search.get('title') || 'Recording')
  return true
}
