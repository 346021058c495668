import type { ChromaKeySettings } from '~/modules/videos/effects/chromaKey'
import type { ClipEffects } from '~/modules/videos/effects/effects'
import type { Point } from '~/modules/videos/effects/focalPoint'
import type { ClipAnimation } from '~/modules/videos/motion/animations'
import type { ClipFilters } from '~/modules/videos/motion/filters'
import type { Keyframe } from '~/modules/videos/motion/keyframes'
import type { VideoTemplateRestrictions } from '~/packages/core/templates/rules/filmRules'
import type { ClipTransition } from '~/modules/videos/motion/transitions'
import type { ScriptSegment } from '~/shared/recording/sound/timeScript'
import type { FilmSlide } from './slides'

// All times are milliseconds. Places and sizes are percents of the picture, opacity and volume 0 to 100.

/** The upper left corner, the size, and what is done around the middle. */
export type ClipTransform = {
  x: number
  y: number
  width: number
  height: number
  rotation: number
  scaleX: number
  scaleY: number
}

export type ClipKind = 'video' | 'audio' | 'image' | 'text' | 'shape' | 'effect'

export type KeyframeTracks = Partial<Record<string, Keyframe[]>>

export type VideoClip = {
  id: string
  trackId: string
  type: ClipKind
  name: string
  startTime: number
  duration: number
  /** What of the source is not played before and after, in its own time. */
  trimStart: number
  trimEnd: number
  opacity: number
  locked: boolean
  transform?: ClipTransform
  transitions?: { in?: ClipTransition; out?: ClipTransition }
  animation?: ClipAnimation
  /** Their times count from the start of the clip. */
  keyframeTracks?: KeyframeTracks
  filters?: ClipFilters
  effects?: ClipEffects
  chromaKey?: ChromaKeySettings
  /** An address from elsewhere, or none: stored files are found by their key, as addresses end. */
  src?: string
  storageKey?: string
  originalDuration?: number
  playbackRate?: number
  volume?: number
  muted?: boolean
  fitMode?: 'contain' | 'cover'
  /** What stays in view where the picture is cut off. */
  focalPoint?: Point
  fadeIn?: number
  fadeOut?: number
  /** From -100 for the left to 100 for the right. */
  pan?: number
  /** Music that is lowered while others are heard. */
  autoDuck?: boolean
  /** Sound that is as long as the pictures above it, until somebody pulls its end. */
  endsWithPictures?: boolean
  text?: string
  fontFamily?: string
  /** In pixels of the film's resolution. */
  fontSize?: number
  fontWeight?: string
  fontStyle?: string
  color?: string
  backgroundColor?: string
  /** Behind the letters, for words over bright pictures. */
  hasShadow?: boolean
  textAlign?: 'left' | 'center' | 'right'
  /** The words in whose place its own stand, in a film as people see it: these take no more room. */
  wordsBefore?: string
  autoSize?: boolean
  wordWrap?: boolean
  shapeType?: string
  /** Shows a picture or a film within its outline. */
  isFrame?: boolean
  mediaType?: 'video' | 'image'
  /** Shared by a film and the sound that was split off it. */
  linkId?: string
  /** The named place whose value it shows, by its tag. */
  placeholder?: { kind: string; tag: string }
  /** Of a piece or a copy: the clip by whose id the rules of a template go. */
  ruledAs?: string
  /** Waits for a film or a picture of one's own, which takes its place. */
  isSlot?: boolean
  /** The slide on which it is, in films that are told in slides. */
  slideId?: string
}

export type TrackKind = 'video' | 'audio' | 'text'

export type VideoTrack = {
  id: string
  type: TrackKind
  name: string
  muted: boolean
  locked: boolean
  visible: boolean
  volume: number
  order: number
  /** Holds the captions of the film. */
  isCaptions?: boolean
  clips: VideoClip[]
}

export type FilmMarker = { id: string; time: number }

/** A file that was brought into the film, whether or not it stands on the timeline. */
export type FilmMedia = {
  storageKey: string
  type: 'video' | 'image' | 'audio'
  name: string
  /** Missing for pictures. */
  duration?: number
  width?: number
  height?: number
  /** A small picture, as a data address. */
  poster?: string
  /** Where it is copied from, until it is stored. */
  source?: string
  /** The browser in which it was added could not read it. */
  isUnplayable?: boolean
}

export type VideoProject = {
  id: string
  name: string
  resolution: { width: number; height: number; label?: string }
  frameRate: number
  duration: number
  backgroundColor: string
  tracks: VideoTrack[]
  markers: FilmMarker[]
  /** From which the captions were made, where nobody wrote down what is said. */
  script?: ScriptSegment[]
  /** Without any sound. */
  isMuted?: boolean
  media?: FilmMedia[]
  /** Of a template: what it allows. What holds a film of its own stands in its row. */
  restrictions?: VideoTemplateRestrictions
  /** Present where the film is told in slides. */
  slides?: FilmSlide[]
  createdAt: string
  updatedAt: string
}

export const endOf = ({ startTime, duration }: Pick<VideoClip, 'startTime' | 'duration'>): number =>
  startTime + duration

export const inTimeOrder = (clips: VideoClip[]): VideoClip[] =>
  clips.toSorted((first, second) => first.startTime - second.startTime)

export const clipsOf = ({ tracks }: Pick<VideoProject, 'tracks'>): VideoClip[] => tracks.flatMap(({ clips }) => clips)

export const findClip = (film: Pick<VideoProject, 'tracks'>, id: string | undefined): VideoClip | undefined =>
  id === undefined ? undefined : clipsOf(film).find((clip) => clip.id === id)

/** A film in slides ends with the last one, however long its music is. */
export const lengthOf = ({ slides, tracks }: Pick<VideoProject, 'slides' | 'tracks'>): number =>
  slides
    ? slides.reduce((sum, { duration }) => sum + duration, 0)
    : clipsOf({ tracks }).reduce((end, clip) => Math.max(end, endOf(clip)), 0)

/** What its captions go along with. */
export const withoutCaptions = ({ slides, tracks }: Pick<VideoProject, 'slides' | 'tracks'>) => ({
  slides,
  tracks: tracks.filter(({ isCaptions }) => !isCaptions),
})

/** Effects and sound are part of a film without being drawn. */
export const isDrawn = ({ type }: Pick<VideoClip, 'type'>): boolean =>
  type === 'video' || type === 'image' || type === 'text' || type === 'shape'

/** What kind of file it shows, also within a shape. */
export const mediaKindOf = ({ type, isFrame, mediaType }: VideoClip): ClipKind => (isFrame && mediaType) || type

export const hasSound = (clip: VideoClip): boolean => ['video', 'audio'].includes(mediaKindOf(clip))

const rows: TrackKind[] = ['text', 'video', 'audio']

/** As the timeline shows them: texts on top, then films, sound below; what lies over other tracks stands above them. */
export const inRowOrder = (tracks: VideoTrack[]): VideoTrack[] =>
  tracks.toSorted((first, second) => rows.indexOf(first.type) - rows.indexOf(second.type) || second.order - first.order)

export const wholePicture: ClipTransform = { x: 0, y: 0, width: 100, height: 100, rotation: 0, scaleX: 1, scaleY: 1 }

export function newTrack(tracks: VideoTrack[], type: TrackKind, name: string): VideoTrack {
  const order = Math.max(-1, ...tracks.map((track) => track.order)) + 1
  const isTaken = tracks.some((track) => track.name === name)
  return {
    id: crypto.randomUUID(),
    type,
    name: isTaken ? `${name} ${tracks.filter((track) => track.type === type).length + 1}` : name,
    muted: false,
    locked: false,
    visible: true,
    volume: 100,
    order,
    clips: [],
  }
}

export function emptyFilm(id: string, name: string, width = 1920, height = 1080): VideoProject {
  const now = new Date().toISOString()
  return {
    id,
    name,
    resolution: { width, height },
    frameRate: 30,
    duration: 0,
    backgroundColor: '#000000',
    tracks: [],
    markers: [],
    media: [],
    createdAt: now,
    updatedAt: now,
  }
}
