import { touching } from '~/modules/videos/motion/transitions'
import { endOf, inTimeOrder, type TrackKind, type VideoClip } from './film'

const middleOf = ({ startTime, duration }: VideoClip) => startTime + duration / 2

export const shifted = (clip: VideoClip, by: number): VideoClip =>
  by === 0 ? clip : { ...clip, startTime: Math.max(0, clip.startTime + by) }

/** Titles belong to what is seen below them, so they stay where they are when one of them goes. */
export const closesGaps = (type: TrackKind): boolean => type !== 'text'

/** Clips of one track never overlap: whatever is in the way of an earlier one moves on. */
export function pushed(clips: VideoClip[]): VideoClip[] {
  let free = 0
  return inTimeOrder(clips).map((clip) => {
    const next = clip.startTime < free ? { ...clip, startTime: free } : clip
    free = endOf(next)
    return next
  })
}

export function without(clips: VideoClip[], clip: VideoClip, closesGap: boolean): VideoClip[] {
  const others = clips.filter(({ id }) => id !== clip.id)
  return closesGap
    ? others.map((other) => (other.startTime > clip.startTime ? shifted(other, -clip.duration) : other))
    : others
}

/**
 * Puts a clip where it was dropped, between the others. One that passes others takes its gap along; one that stays in its
 * order is only moved.
 */
export function dropped(clips: VideoClip[], clip: VideoClip, at: number, type: TrackKind): VideoClip[] {
  const former = clips.find(({ id }) => id === clip.id)
  const others = inTimeOrder(clips.filter((other) => other !== former))
  const rankAt = (time: number) => others.filter((other) => middleOf(other) <= time).length
  const rank = rankAt(at)
  const formerRank = former && others.filter((other) => other.startTime < former.startTime).length
  const isPassing = former !== undefined && formerRank !== rank
  const closes = isPassing && closesGaps(type)
  const rest = closes ? inTimeOrder(without(clips, former, true)) : others
  const place = closes && rank > (formerRank ?? 0) ? at - former.duration : at
  const before = rest[rank - 1]
  const startTime = Math.max(0, place, before ? endOf(before) : 0)
  const placed = { ...clip, startTime }
  return pushed([...rest.slice(0, rank), placed, ...rest.slice(rank)])
}

/** The clip that ends where this one begins, or begins where it ends. */
export const neighbourOf = (clips: VideoClip[], clip: VideoClip, edge: 'start' | 'end'): VideoClip | undefined =>
  clips.find((other) =>
    edge === 'start'
      ? other.id !== clip.id && Math.abs(endOf(other) - clip.startTime) <= touching
      : other.id !== clip.id && Math.abs(other.startTime - endOf(clip)) <= touching,
  )
