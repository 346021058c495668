/*
 * Reads and changes the keyframes of one property of a clip. Callers give the playhead in film
 * time, while keyframes are stored in time from the clip's start, so each function that takes a
 * playhead subtracts startTime. New lists go through withKeyframes, which sorts them. withValues
 * returns a changed clip; the two commands hand their changes to changeClip and return null where
 * the clip or the keyframe isn't found.
 */
import type { Keyframe } from '~/modules/videos/motion/keyframes'
import { type MovedProperty, valueAt } from '~/modules/videos/playing/sceneAt'
import { text } from '~/packages/core/text'
import { changeClip, type FilmChange } from './clipCommands'
import { findClip, type VideoClip, type VideoProject, wholePicture } from './film'

/** Keyframes nearer than this to the playhead are meant by it. */
const near = 20

export const keyframesOf = (clip: VideoClip, property: MovedProperty): Keyframe[] =>
  clip.keyframeTracks?.[property] ?? []

/**
 * For a clip that starts at 5000, a playhead at 6010 finds the keyframe at 1000, as they are 10 ms
 * apart. It returns the stored object itself, by which the callers pick it out of the list with
 * ===.
 */
export const keyframeAt = (clip: VideoClip, property: MovedProperty, time: number): Keyframe | undefined =>
  keyframesOf(clip, property).find((keyframe) => Math.abs(keyframe.time - (time - clip.startTime)) <= near)

const inOrder = (keyframes: Keyframe[]) => keyframes.toSorted((first, second) => first.time - second.time)

/**
 * A property without keyframes loses its entry altogether, while the tracks of other properties
 * are kept.
 */
function withKeyframes(clip: VideoClip, property: MovedProperty, keyframes: Keyframe[]): Partial<VideoClip> {
  const { [property]: _, ...others } = clip.keyframeTracks ?? {}
  return { keyframeTracks: keyframes.length > 0 ? { ...others, [property]: inOrder(keyframes) } : others }
}

/**
 * Scale sets both directions. A clip without a transform starts from wholePicture, so that the
 * other sides have values too.
 */
function withPlainValue(clip: VideoClip, property: MovedProperty, value: number): Partial<VideoClip> {
  if (property === 'opacity') return { opacity: value }
  const sides = property === 'scale' ? { scaleX: value, scaleY: value } : { [property]: value }
  return { transform: { ...(clip.transform ?? wholePicture), ...sides } }
}

/** Gives properties other values: for good, or from the playhead on where they have keyframes. */
export function withValues(clip: VideoClip, values: Partial<Record<MovedProperty, number>>, time: number): VideoClip {
  // Each step builds on the clip from the one before. With x and y given together, y is added to
  // the transform that already has the new x; starting from the first clip each time would lose
  // it.
  return Object.entries(values).reduce((now, [name, value]) => {
    const property = name as MovedProperty
    const keyframes = keyframesOf(now, property)
    if (keyframes.length === 0) return { ...now, ...withPlainValue(now, property, value) }
    const there = keyframeAt(now, property, time)
    const next = there
      ? keyframes.map((keyframe) => (keyframe === there ? { ...keyframe, value } : keyframe))
      : [...keyframes, { time: Math.max(0, time - now.startTime), value }]
    return { ...now, ...withKeyframes(now, property, next) }
  }, clip)
}

/** Sets a keyframe at the playhead, or takes it away. The last one leaves its value behind. */
export function toggleKeyframe(
  film: VideoProject,
  id: string,
  property: MovedProperty,
  time: number,
): FilmChange | null {
  const clip = findClip(film, id)
  if (!clip) return null
  const value = valueAt(clip, property, time)
  const there = keyframeAt(clip, property, time)
  const keyframes = keyframesOf(clip, property)
  const next = there
    ? keyframes.filter((keyframe) => keyframe !== there)
    : [...keyframes, { time: Math.min(clip.duration, Math.max(0, time - clip.startTime)), value }]
  // Without keyframes the plain value counts again, so it takes the value read at the playhead
  // before the removal.
  const plain = next.length === 0 ? withPlainValue(clip, property, value) : {}
  const label = there
    ? text('videos:step.removeKeyframe', 'Remove keyframe')
    : text('videos:step.keyframe', 'Set keyframe')
  return changeClip(film, id, { ...plain, ...withKeyframes(clip, property, next) }, label)
}

/** Changes one of a property's keyframes, by its place among them. */
export function changeKeyframe(
  film: VideoProject,
  id: string,
  property: MovedProperty,
  index: number,
  changes: Partial<Keyframe>,
): FilmChange | null {
  const clip = findClip(film, id)
  const keyframes = clip && keyframesOf(clip, property)
  if (!clip || !keyframes?.[index]) return null
  // It never passes the ones beside it.
  const earliest = index > 0 ? keyframes[index - 1]!.time + near : 0
  // Between neighbours at 1000 and 2000 it can go from 1020 to 1980, so a wish for 2500 ends at
  // 1980. The first may go down to 0, the last up to the clip's duration.
  const latest = keyframes[index + 1] ? keyframes[index + 1]!.time - near : clip.duration
  const next = keyframes.map((keyframe, at) => {
    if (at !== index) return keyframe
    const changed = { ...keyframe, ...changes }
    return { ...changed, time: Math.max(earliest, Math.min(latest, changed.time)) }
  })
  return changeClip(
    film,
    id,
    withKeyframes(clip, property, next),
    text('videos:step.changeKeyframe', 'Change keyframe'),
  )
}
