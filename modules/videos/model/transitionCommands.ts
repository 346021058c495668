/*
 * Finds the cut that a transition belongs to and builds the change that sets or removes it there.
 * A cut names a clip and one of its ends, so nearestCut can supply what transitionAt and
 * setTransition take.
 */
import { type ClipTransition, touching, type TransitionKind } from '~/modules/videos/motion/transitions'
import { text } from '~/packages/core/text'
import { changeClip, type FilmChange } from './clipCommands'
import { clipsOf, endOf, findClip, isDrawn, type VideoClip, type VideoProject } from './film'

const usual = 800

/** An end of a clip. Where two touch, it is the end of the first. */
export type Cut = { clipId: string; side: 'in' | 'out' }

/** The cut nearest to a time, on one track where that is known. */
export function nearestCut(film: VideoProject, at: number, trackId?: string): Cut | undefined {
  const clips = clipsOf(film).filter((clip) => isDrawn(clip) && (!trackId || clip.trackId === trackId))
  // Where another clip on the track ends within "touching" of this start, the join is already
  // offered as that clip's "out", so no second cut is listed for it.
  const isFirst = (clip: VideoClip) =>
    !clips.some((other) => other.trackId === clip.trackId && Math.abs(endOf(other) - clip.startTime) <= touching)
  const cuts = clips.flatMap((clip) => [
    { clipId: clip.id, side: 'out' as const, time: endOf(clip) },
    ...(isFirst(clip) ? [{ clipId: clip.id, side: 'in' as const, time: clip.startTime }] : []),
  ])
  // Sorting is stable, so of two equally near cuts the one listed first wins. Without drawn clips
  // the result is undefined.
  return cuts.toSorted((first, second) => Math.abs(first.time - at) - Math.abs(second.time - at))[0]
}

export const transitionAt = (film: VideoProject, { clipId, side }: Cut): ClipTransition | undefined =>
  findClip(film, clipId)?.transitions?.[side]

/** "none" takes the transition away. */
export function setTransition(
  film: VideoProject,
  { clipId, side }: Cut,
  type: TransitionKind,
  { duration, easing }: { duration?: number; easing?: string } = {},
): FilmChange | null {
  const clip = findClip(film, clipId)
  if (!clip || (type === 'none' && !clip.transitions?.[side])) return null
  // What is already set on this side supplies a duration or easing that was not given, and the
  // other side is kept.
  const { [side]: former, ...others } = clip.transitions ?? {}
  // No longer than the clip itself: the usual 800 on a clip of 500 becomes 500.
  const length = Math.min(duration ?? former?.duration ?? usual, clip.duration)
  const next = { type, duration: length, easing: easing ?? former?.easing ?? 'linear' }
  const transitions = type === 'none' ? others : { ...others, [side]: next }
  return {
    ...changeClip(film, clipId, { transitions }, text('videos:step.transition', 'Transition'))!,
    chosen: clipId,
  }
}
