/*
 * Works out how a clip looks while it comes in or leaves, and which clip shows behind one that is
 * leaving. `transitionStyleAt` checks whether the time lies in the clip's entrance or exit, eases
 * the progress and lets `transitionStyle` turn it into CSS values. `findTransitionHolds` goes
 * through the tracks for clips in their exit and pairs each with the drawn clip that touches its
 * end. The progress it reports is not eased; the name of the easing goes along with it.
 */
import { endOf, inTimeOrder, isDrawn, type VideoClip, type VideoTrack } from '~/modules/videos/model/film'
import { animationEase } from './easing'

export const transitionKinds = [
  'none',
  'fade',
  'dissolve',
  'wipe-left',
  'wipe-right',
  'wipe-up',
  'wipe-down',
  'slide-left',
  'slide-right',
  'zoom-in',
  'zoom-out',
  'blur',
] as const

export type TransitionKind = (typeof transitionKinds)[number]

export type ClipTransition = { type: TransitionKind; duration: number; easing?: string }

/** What a clip looks like in the middle of a change, as styles. */
export type TransitionStyle = { opacity: number; clipPath?: string; transform?: string; filter?: string }

/** One moment of a transition. `progress` is eased already. */
export function transitionStyle(kind: string, progress: number, opacity: number, isLeaving: boolean): TransitionStyle {
  // The share of the clip that is gone, so one set of formulas serves both ways. At progress 0.25
  // a leaving clip is 0.25 hidden and an entering one 0.75; `wipe-left` then cuts 25% or 75% off
  // its right side.
  const hidden = isLeaving ? progress : 1 - progress
  const faded = opacity * (1 - hidden)
  const cut = `${hidden * 100}%`
  switch (kind) {
    case 'wipe-left':
      return { opacity, clipPath: `inset(0 ${cut} 0 0)` }
    case 'wipe-right':
      return { opacity, clipPath: `inset(0 0 0 ${cut})` }
    case 'wipe-up':
      return { opacity, clipPath: `inset(0 0 ${cut} 0)` }
    case 'wipe-down':
      return { opacity, clipPath: `inset(${cut} 0 0 0)` }
    case 'slide-left':
      return { opacity, transform: `translateX(${-hidden * 100}%)` }
    case 'slide-right':
      return { opacity, transform: `translateX(${hidden * 100}%)` }
    case 'zoom-in':
      return { opacity: faded, transform: `scale(${1 + 0.5 * hidden})` }
    case 'zoom-out':
      return { opacity: faded, transform: `scale(${1 - 0.5 * hidden})` }
    case 'blur':
      return { opacity: faded, filter: `blur(${20 * hidden}px)` }
    // `fade`, `dissolve` and any kind not known here end up as a plain fade.
    default:
      return { opacity: faded }
  }
}

/**
 * Keeps a value between 0 and 1, as an easing may run past either end.
 */
const within = (opacity: number) => Math.min(1, Math.max(0, opacity))

export function transitionStyleAt(clip: VideoClip, time: number): TransitionStyle {
  if (!isDrawn(clip)) return { opacity: 1 }
  const opacity = clip.opacity / 100
  const { in: entrance, out: exit } = clip.transitions ?? {}
  const end = endOf(clip)
  let style: TransitionStyle = { opacity }
  // The end itself is excluded. A clip that ends at 5000 with an exit of 1000 is leaving from 4000
  // up to just before 5000, and at 4250 its progress before easing is 0.25. A duration of 0 is
  // ruled out before anything is divided by it.
  if (exit && exit.duration > 0 && end - exit.duration <= time && time < end) {
    const progress = animationEase((time - (end - exit.duration)) / exit.duration, exit.easing)
    style = transitionStyle(exit.type, progress, opacity, true)
  }
  // Comes second on purpose of order: where entrance and exit overlap in a short clip, the
  // entrance replaces the style of the exit.
  if (entrance && entrance.duration > 0 && clip.startTime <= time && time < clip.startTime + entrance.duration) {
    const progress = animationEase((time - clip.startTime) / entrance.duration, entrance.easing)
    style = transitionStyle(entrance.type, progress, opacity, false)
  }
  return { ...style, opacity: within(style.opacity) }
}

/** The clip that comes next is seen behind the one that is leaving, as it looks in its own first frame. */
export type TransitionHold = {
  clip: VideoClip
  outgoingId: string
  holdTime: number
  transitionType: string
  transitionEasing: string
  transitionProgress: number
}

/** Clips that are less than this apart touch. */
export const touching = 5

export function findTransitionHolds(tracks: VideoTrack[], time: number): TransitionHold[] {
  return tracks.flatMap(({ clips }) => {
    const leaving = clips.filter((clip) => {
      const length = clip.transitions?.out?.duration ?? 0
      return length > 0 && endOf(clip) - length <= time && time < endOf(clip)
    })
    if (leaving.length === 0) return []
    const sorted = inTimeOrder(clips)
    return leaving.flatMap((clip) => {
      const end = endOf(clip)
      // `indexOf` compares by identity, so the sorted list must hold the same clip objects as
      // `clips`. Clips that start well before the end are passed over, as they overlap the leaving
      // one and don't follow it.
      const next = sorted.slice(sorted.indexOf(clip) + 1).find((one) => isDrawn(one) && one.startTime >= end - touching)
      const { type = 'fade', duration = 0, easing = 'linear' } = clip.transitions?.out ?? {}
      // With an end of 4000, a next clip that starts from 3995 to 4005 is held; one at 4006 leaves
      // a gap, and nothing is shown behind.
      if (!next || next.startTime > end + touching) return []
      return {
        clip: next,
        outgoingId: clip.id,
        holdTime: next.startTime,
        transitionType: type,
        transitionEasing: easing,
        transitionProgress: within((time - (end - duration)) / duration),
      }
    })
  })
}
