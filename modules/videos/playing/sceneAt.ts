import {
  endOf,
  isDrawn,
  type KeyframeTracks,
  type VideoClip,
  type VideoProject,
  wholePicture,
} from '~/modules/videos/model/film'
import { seenPlace } from '~/modules/videos/rendering/wordLines'
import { sampleKeyframes } from '~/modules/videos/motion/keyframes'
import { findTransitionHolds } from '~/modules/videos/motion/transitions'

/** A clip that has to be there at a moment. */
export type ScenePart = {
  clip: VideoClip
  /** The moment at which it is shown. One that waits behind another stands still in its first frame. */
  at: number
  isStill: boolean
  /** Is not seen yet, but will be in a moment. */
  isComing: boolean
  /** What lies over others has a higher one. */
  layer: number
  /** Of its track, 0 to 1. */
  volume: number
}

const soon = 3000
/** Browsers play only a few films at once. */
const mostPrepared = 6

/** All that is seen or heard at a time, and the films that come next. */
export function sceneAt(film: VideoProject, time: number): ScenePart[] {
  const parts = new Map<string, ScenePart>()
  const coming: ScenePart[] = []
  const isText = (type: string) => Number(type === 'text')
  const tracks = film.tracks
    .filter(({ visible }) => visible)
    .toSorted((first, second) => isText(first.type) - isText(second.type) || first.order - second.order)
  tracks.forEach((track, row) => {
    const volume = track.muted || film.isMuted ? 0 : track.volume / 100
    for (const clip of track.clips) {
      const part = { clip, at: time, isStill: false, isComing: false, layer: 2 * row + 2, volume }
      if (clip.startTime <= time && time < endOf(clip)) parts.set(clip.id, part)
      else if (clip.startTime > time && clip.startTime - time <= soon && clip.type !== 'text')
        coming.push({ ...part, at: clip.startTime, isStill: true, isComing: true })
    }
    for (const { clip, holdTime } of findTransitionHolds([track], time))
      parts.set(clip.id, { clip, at: holdTime, isStill: true, isComing: false, layer: 2 * row + 1, volume: 0 })
  })
  const isMedia = ({ clip }: ScenePart) => clip.storageKey !== undefined || clip.src !== undefined
  const room = mostPrepared - [...parts.values()].filter(isMedia).length
  const next = coming
    .filter(({ clip }) => !parts.has(clip.id))
    .toSorted((first, second) => first.at - second.at)
    .slice(0, Math.max(0, room))
  return [...parts.values(), ...next]
}

/** What can have keyframes. */
export const movedProperties = ['x', 'y', 'scale', 'rotation', 'opacity'] as const
export type MovedProperty = (typeof movedProperties)[number]

/** The value that a property has without keyframes. */
export function plainValue(clip: VideoClip, property: MovedProperty): number {
  const transform = clip.transform ?? wholePicture
  if (property === 'opacity') return clip.opacity
  return property === 'scale' ? transform.scaleX : transform[property]
}

export const valueAt = (clip: VideoClip, property: MovedProperty, time: number): number =>
  sampleKeyframes(clip.keyframeTracks?.[property], time - clip.startTime) ?? plainValue(clip, property)

const hasKeyframes = (tracks: KeyframeTracks | undefined) => tracks !== undefined && Object.keys(tracks).length > 0

/** A clip as its keyframes have it at a time. */
export function movedClip(clip: VideoClip, time: number): VideoClip {
  if (!isDrawn(clip) || !hasKeyframes(clip.keyframeTracks)) return clip
  const at = (property: MovedProperty) => valueAt(clip, property, time)
  const transform = clip.transform ?? wholePicture
  const isScaled = (clip.keyframeTracks?.scale?.length ?? 0) > 0
  return {
    ...clip,
    opacity: at('opacity'),
    transform: {
      ...transform,
      x: at('x'),
      y: at('y'),
      rotation: at('rotation'),
      ...(isScaled && { scaleX: at('scale'), scaleY: at('scale') }),
    },
  }
}

/** Two sounds that fade into each other are as loud together as one. */
const equalPower = (part: number) => Math.sin((Math.min(1, Math.max(0, part)) * Math.PI) / 2)

/** How loud a clip is at a time, with its fades. */
export function loudness({ volume = 100, muted, fadeIn = 0, fadeOut = 0, ...clip }: VideoClip, time: number): number {
  if (muted) return 0
  const [passed, left] = [time - clip.startTime, endOf(clip) - time]
  const fade = Math.min(1, fadeIn > 0 ? passed / fadeIn : 1, fadeOut > 0 ? left / fadeOut : 1)
  return Math.max(0, Math.min(1, (volume / 100) * equalPower(fade)))
}

/** What lies on top at a place of the picture, in percents. */
export function clipAt(
  film: VideoProject,
  time: number,
  x: number,
  y: number,
  isMeant: (clip: VideoClip) => boolean = isDrawn,
): VideoClip | undefined {
  return sceneAt(film, time)
    .filter(({ clip, isStill }) => !isStill && isMeant(clip))
    .toSorted((first, second) => second.layer - first.layer)
    .find(({ clip }) => {
      const place = seenPlace(movedClip(clip, time), film.resolution)
      return x >= place.x && x <= place.x + place.width && y >= place.y && y <= place.y + place.height
    })?.clip
}
