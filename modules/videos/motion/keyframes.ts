import { animationEase, cubicBezierAt } from './easing'

export type Keyframe = {
  time: number
  value: number
  /** How the value goes on to the next one: "hold" keeps it, "curve" follows the points. */
  easing?: string
  curve?: [x1: number, y1: number, x2: number, y2: number]
}

export const keyframeEasings = ['linear', 'ease-in', 'ease-out', 'ease-in-out', 'hold'] as const

const easeOf = ({ easing = 'linear', curve }: Keyframe, progress: number) =>
  curve ? cubicBezierAt(progress, ...curve) : animationEase(progress, easing)

/** The value of a property at a time; nothing where it has no keyframes. */
export function sampleKeyframes(keyframes: Keyframe[] | undefined, time: number): number | undefined {
  const isSorted = keyframes?.every((keyframe, at) => at === 0 || keyframes[at - 1]!.time <= keyframe.time)
  const sorted = isSorted ? keyframes : keyframes?.toSorted((first, second) => first.time - second.time)
  const [first, last] = [sorted?.[0], sorted?.at(-1)]
  if (!sorted || !first || !last) return undefined
  if (sorted.length === 1 || time <= first.time) return first.value
  if (time >= last.time) return last.value
  let [lower, upper] = [0, sorted.length - 1]
  while (upper - lower > 1) {
    const middle = Math.floor((lower + upper) / 2)
    if (sorted[middle]!.time <= time) lower = middle
    else upper = middle
  }
  const [from, to] = [sorted[lower]!, sorted[upper]!]
  if (from.time === to.time) return to.value
  if (from.easing === 'hold') return from.value
  const progress = (time - from.time) / (to.time - from.time)
  return from.value + (to.value - from.value) * easeOf(from, progress)
}
