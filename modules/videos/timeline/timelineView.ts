import { endOf, type VideoClip, type VideoProject } from '~/modules/videos/model/film'

/** A part of the timeline, in pixels. */
export type Range = { from: number; to: number }

export const rowHeights = { text: 28, video: 64, audio: 36 }
/** Kept free below films, so that no track moves when a clip with keyframes is chosen. */
export const laneHeight = 22

/** Narrower ones are drawn as one picture: nobody could take hold of them. */
const narrowest = 12
export const mostMounted = 60

const seenIn = ({ from, to }: Range, perSecond: number) => {
  const [start, end] = [(from * 1000) / perSecond, (to * 1000) / perSecond]
  return (clip: VideoClip) => endOf(clip) > start && clip.startTime < end
}

export const inView = (clips: VideoClip[], range: Range, perSecond: number): VideoClip[] =>
  clips.filter(seenIn(range, perSecond))

/** Which clips get an element of their own: those in view that are wide enough, and never too many. */
export function mountedClips({ tracks }: Pick<VideoProject, 'tracks'>, range: Range, perSecond: number): Set<string> {
  const isSeen = seenIn(range, perSecond)
  const wide = tracks
    .flatMap(({ clips }) => clips)
    .filter((clip) => isSeen(clip) && (clip.duration * perSecond) / 1000 >= narrowest)
  const widest =
    wide.length > mostMounted ? wide.toSorted((a, b) => b.duration - a.duration).slice(0, mostMounted) : wide
  return new Set(widest.map(({ id }) => id))
}

/** The part of a clip that is in view, in pixels from its start. */
export function partInView({ startTime, duration }: VideoClip, range: Range, perSecond: number): Range {
  const [start, width] = [(startTime * perSecond) / 1000, (duration * perSecond) / 1000]
  return {
    from: Math.max(0, Math.round(range.from - start)),
    to: Math.min(Math.ceil(width), Math.round(range.to - start)),
  }
}

const steps = [1, 2, 5, 10, 15, 30, 60, 120, 300, 600, 1800, 3600]

/** The time between two marks of the ruler, in ms: seconds, or frames where there is room for them. */
export function rulerStep(perSecond: number, frameRate: number): number {
  const frames = [1, 2, 5, 10, 15].map((count) => (count * 1000) / frameRate)
  const room = 72
  return (
    [...frames, ...steps.map((seconds) => seconds * 1000)].find((ms) => (ms * perSecond) / 1000 >= room) ?? 3_600_000
  )
}

/** From all of it to single frames. */
export function zoomLimits(length: number, width: number, frameRate: number): [least: number, most: number] {
  const most = frameRate * 72
  return [Math.min(most, Math.max(0.2, (width - 24) / Math.max(10, length / 1000))), most]
}
