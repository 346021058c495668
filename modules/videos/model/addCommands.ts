import { text } from '~/packages/core/text'
import { dropped, pushed } from './arranging'
import { type FilmChange, rowOf, shortest } from './clipCommands'
import {
  endOf,
  type FilmMedia,
  newTrack,
  type TrackKind,
  type VideoClip,
  type VideoProject,
  type VideoTrack,
  wholePicture,
} from './film'
import { endOfPictures } from './followPictures'

export type TrackNames = Record<TrackKind, string>

/** How long pictures and texts are seen at first. */
const usualLength = 5000

const common = () => ({
  id: crypto.randomUUID(),
  trackId: '',
  startTime: 0,
  trimStart: 0,
  trimEnd: 0,
  opacity: 100,
  locked: false,
})

export function clipOfMedia({ storageKey, type, name, duration }: FilmMedia): VideoClip {
  const clip = { ...common(), type, name, storageKey, duration: duration ?? usualLength }
  const sound = { originalDuration: duration, volume: 100, playbackRate: 1 }
  if (type === 'audio') return { ...clip, ...sound, fadeIn: 0, fadeOut: 0 }
  const drawn = { ...clip, transform: wholePicture, fitMode: 'contain' as const }
  return type === 'video' ? { ...drawn, ...sound, muted: false } : drawn
}

type TextLook = Pick<VideoClip, 'fontFamily' | 'fontSize' | 'fontWeight' | 'fontStyle' | 'color' | 'textAlign'>

/** In the middle of the picture, where its lines break within a box that can be pulled wider. */
export const textClip = (words: string, name: string, look: Partial<TextLook> = {}): VideoClip => ({
  ...common(),
  type: 'text',
  name,
  duration: usualLength,
  text: words,
  fontFamily: 'Inter, sans-serif',
  fontSize: 48,
  fontWeight: '600',
  fontStyle: 'normal',
  color: '#ffffff',
  textAlign: 'center',
  ...look,
  backgroundColor: 'transparent',
  autoSize: true,
  wordWrap: true,
  transform: { ...wholePicture, x: 10, y: 45, width: 80, height: 10 },
})

/** The track on which most of a kind stands, and all tracks with it. */
function withRow(tracks: VideoTrack[], type: TrackKind, names: TrackNames): [VideoTrack[], VideoTrack] {
  const known = tracks
    .filter((track) => track.type === type && !track.locked && !track.isCaptions)
    .toSorted((a, b) => a.order - b.order)[0]
  const row = known ?? newTrack(tracks, type, names[type])
  return [known ? tracks : [...tracks, row], row]
}

/** As high as it is wide, in the middle: a share of the shorter side. */
export function shapePlace(resolution: { width: number; height: number }, share: number) {
  const side = Math.min(resolution.width, resolution.height) * share
  const [width, height] = [(side / resolution.width) * 100, (side / resolution.height) * 100]
  return { x: 50 - width / 2, y: 50 - height / 2, width, height }
}

/** A picture in its own shape within that share of the film, in the middle. */
export function picturePlace(
  resolution: { width: number; height: number },
  { width = 1, height = 1 }: Partial<FilmMedia>,
  share: number,
) {
  const scale = Math.min(resolution.width / width, resolution.height / height) * share * 100
  const size = { width: (width * scale) / resolution.width, height: (height * scale) / resolution.height }
  return { x: 50 - size.width / 2, y: 50 - size.height / 2, ...size }
}

export function shapeClip(
  shapeType: string,
  name: string,
  color: string,
  resolution: { width: number; height: number },
): VideoClip {
  const transform = { ...wholePicture, ...shapePlace(resolution, 0.4) }
  return { ...common(), type: 'shape', name, duration: usualLength, shapeType, color, transform }
}

type Place = {
  names: TrackNames
  at?: number
  trackId?: string
  media?: FilmMedia[]
  /** The playhead, for sounds that find no room below the pictures any more. */
  now?: number
}

/** Lines clips up at the end of their tracks, or puts them in at a time. */
export function addClips(
  film: VideoProject,
  added: VideoClip[],
  { names, at, trackId, media = [], now = 0 }: Place,
): FilmChange {
  let tracks = film.tracks
  for (const given of added) {
    const clip = given.type === 'audio' ? { ...given, endsWithPictures: true } : given
    const type = rowOf(clip)
    const chosen = tracks.find((track) => track.id === trackId && track.type === type && !track.locked)
    const [withIts, row] = chosen ? [tracks, chosen] : withRow(tracks, type, names)
    const { clips } = row
    const earlier = added.slice(0, added.indexOf(given)).filter((one) => rowOf(one) === type)
    const passed = earlier.reduce((sum, one) => sum + one.duration, 0)
    const end = Math.max(0, ...clips.map(endOf))
    const pictures = endOfPictures({ ...film, tracks })
    if (at === undefined && type === 'audio' && pictures !== undefined && end > pictures - shortest) {
      const over = addOver({ ...film, tracks }, clip, now < pictures - shortest ? now : 0, names)
      tracks = over.film.tracks ?? tracks
      continue
    }
    const placed = { ...clip, trackId: row.id }
    const next =
      at === undefined ? pushed([...clips, { ...placed, startTime: end }]) : dropped(clips, placed, at + passed, type)
    tracks = withIts.map((track) => (track.id === row.id ? { ...track, clips: next } : track))
  }
  const known = new Set(film.media?.map(({ storageKey }) => storageKey))
  const fresh = media.filter(({ storageKey }) => !known.has(storageKey))
  return {
    label: text('videos:step.add', 'Add clips'),
    film: { tracks, ...(fresh.length > 0 && { media: [...(film.media ?? []), ...fresh] }) },
    chosen: added.length === 1 ? added[0]?.id : undefined,
  }
}

/** A text gets a track of its own where another one is seen at the same time. */
export function addOver(film: VideoProject, clip: VideoClip, at: number, names: TrackNames): FilmChange {
  const type = rowOf(clip)
  const placed = { ...clip, startTime: at }
  const isFree = ({ clips }: VideoTrack) => clips.every((one) => endOf(one) <= at || one.startTime >= endOf(placed))
  const free = film.tracks.find((track) => track.type === type && !track.locked && !track.isCaptions && isFree(track))
  const row = free ?? newTrack(film.tracks, type, names[type])
  const next = { ...row, clips: [...row.clips, { ...placed, trackId: row.id }] }
  return {
    label: text('videos:step.add', 'Add clips'),
    film: { tracks: free ? film.tracks.map((track) => (track === free ? next : track)) : [...film.tracks, next] },
    chosen: clip.id,
  }
}
