import { shortest } from './clipCommands'
import { clipsOf, endOf, isDrawn, lengthOf, type VideoProject, type VideoTrack, withoutCaptions } from './film'

/** When the last picture or text is gone; nothing where there are only sounds. */
export function endOfPictures(film: Pick<VideoProject, 'slides' | 'tracks'>): number | undefined {
  if (film.slides) return lengthOf(film)
  const seen = clipsOf(withoutCaptions(film)).filter(isDrawn)
  return seen.length > 0 ? Math.max(...seen.map(endOf)) : undefined
}

/** The last sound of a track that goes with the pictures, as long as they are. */
function fitted(track: VideoTrack, end: number): VideoTrack {
  const last = track.clips.find((clip) => track.clips.every((one) => endOf(one) <= endOf(clip)))
  if (!last?.endsWithPictures || last.locked || track.locked) return track
  // What begins after the pictures was put there on purpose.
  if (end - last.startTime < shortest) return track
  const rate = last.playbackRate ?? 1
  const whole = last.duration + last.trimEnd / rate
  const duration = Math.min(whole, end - last.startTime)
  if (Math.abs(duration - last.duration) < 1) return track
  const next = { ...last, duration, trimEnd: Math.max(0, (whole - duration) * rate) }
  return { ...track, clips: track.clips.map((clip) => (clip === last ? next : clip)) }
}

/** Music grows and shrinks with the pictures above it. The same tracks where none has to. */
export function followPictures(film: Pick<VideoProject, 'slides' | 'tracks'>): VideoTrack[] {
  const end = endOfPictures(film) ?? Infinity
  const tracks = film.tracks.map((track) => (track.type === 'audio' ? fitted(track, end) : track))
  return tracks.every((track, place) => track === film.tracks[place]) ? film.tracks : tracks
}
