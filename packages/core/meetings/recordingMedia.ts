/** Where the media of a recording lie. */
export type StoredMedia = {
  recording_type: string | null
  storage_path: string | null
  audio_url: string | null
  video_url: string | null
}

const filmTypes = new Set(['screen', 'screen_camera'])
export const isFilmType = (type: string | null): boolean => filmTypes.has(type ?? '')

export const isFilm = ({ video_url, storage_path, recording_type }: Omit<StoredMedia, 'audio_url'>): boolean =>
  Boolean(video_url) || (Boolean(storage_path) && isFilmType(recording_type))

export const isAddress = (path: string | null): path is string => Boolean(path?.startsWith('http'))

/** Where the file of a recording lies: a folder stands for the film or the sound in it. */
export function mediaPath(recording: StoredMedia): string | undefined {
  const { video_url, audio_url, storage_path } = recording
  const [own, other] = isFilm(recording) ? [video_url, audio_url] : [audio_url, video_url]
  const named = [own, other].find((path) => path && !isAddress(path))
  if (named) return named
  if (!storage_path) return undefined
  const isFolder = !storage_path.split('/').at(-1)?.includes('.')
  return isFolder ? `${storage_path}/${isFilm(recording) ? 'video' : 'audio'}.webm` : storage_path
}
