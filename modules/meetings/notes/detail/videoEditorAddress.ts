import { isAddress, isFilmType, mediaPath } from '~/packages/core/meetings/recordingMedia'
import { backendClient } from '~/packages/db/backendClient'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'

const hour = 3600

/** Where the video editor opens with the film of a recording; undefined where there is no file. */
export async function videoEditorAddress(recording: MeetingRecording, title: string): Promise<string | undefined> {
  const { video_url, storage_path, recording_type } = recording
  const hasFile = (video_url && !isAddress(video_url)) || (storage_path && isFilmType(recording_type))
  const path = hasFile ? mediaPath(recording) : undefined
  const signed = path && (await backendClient.storage.from('auto-live').createSignedUrl(path, hour))
  if (signed && signed.error) throw signed.error
  const src = signed ? signed.data.signedUrl : isAddress(video_url) ? video_url : undefined
  return src && `/create/video-editor?import=true&src=${encodeURIComponent(src)}&title=${encodeURIComponent(title)}`
}
