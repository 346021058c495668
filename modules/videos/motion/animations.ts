/*
 * Works out how a clip looks at a moment of its entrance or exit and writes that as CSS values.
 * animatedTransformAt looks at the entrance first and at the exit only once the entrance is over,
 * so the entrance wins where they overlap. Presets with keyframes are sampled along their list,
 * others are blended between two transforms. animationStyleAt turns the result into styles for a
 * given box, and mergeClipStyles joins these with the styles of a transition.
 */
import { animationEase } from './easing'
import {
  animationPresets,
  type Direction,
  presetKeyframes,
  type PresetKeyframe,
  presetStartTransform,
  type PresetTransform,
} from './presets'
import type { TransitionStyle } from './transitions'

/** How a clip comes and goes. */
export type ClipAnimation = {
  entranceType?: string
  entranceDirection?: Direction
  entranceDuration?: number
  entranceDelay?: number
  entranceEasing?: string
  exitType?: string
  exitDirection?: Direction
  exitDuration?: number
  /**
   * Counted back from the end of the clip: the exit is finished this long before the clip is.
   */
  exitDelay?: number
  exitEasing?: string
}

/**
 * Opacity runs from 0 to 1, translations are percentages of the box, rotations are degrees and
 * blur is in pixels.
 */
export type AnimatedTransform = {
  opacity: number
  translateX: number
  translateY: number
  scale: number
  rotation: number
  skewX: number
  skewY: number
  blur: number
  rotateX: number
  rotateY: number
}

export const usualLength = 600

/**
 * Stands for "nothing to do" and is compared by reference in animationStyleAt, so it must be
 * returned itself and never changed.
 */
const identity: AnimatedTransform = {
  opacity: 1,
  translateX: 0,
  translateY: 0,
  scale: 1,
  rotation: 0,
  skewX: 0,
  skewY: 0,
  blur: 0,
  rotateX: 0,
  rotateY: 0,
}

/**
 * One scale stands for both axes, as their mean: 1 and 0.5 give 0.75.
 */
const scaleOf = ({ scaleX = 1, scaleY = 1 }: PresetTransform) => (scaleX + scaleY) / 2

export function interpolateTransform(from: PresetTransform, to: PresetTransform, progress: number): AnimatedTransform {
  const between = (first = 0, second = 0) => first + (second - first) * progress
  // A missing opacity counts as 0 in the first transform but as 1 in the second, so swapping the
  // two does more than reverse the direction.
  return {
    opacity: between(from.opacity ?? 0, to.opacity ?? 1),
    translateX: between(from.x, to.x),
    translateY: between(from.y, to.y),
    scale: between(scaleOf(from), scaleOf(to)),
    rotation: between(from.rotation, to.rotation),
    skewX: between(from.skewX, to.skewX),
    skewY: between(from.skewY, to.skewY),
    blur: between(from.blur, to.blur),
    rotateX: between(from.rotateX, to.rotateX),
    rotateY: between(from.rotateY, to.rotateY),
  }
}

export function sampleAnimationKeyframes(list: PresetKeyframe[], progress: number): AnimatedTransform {
  const [first, last] = [list[0], list.at(-1)]
  if (!first || !last) return identity
  // Progress 1 reads the second side, so a missing opacity becomes 1 and not 0.
  if (list.length === 1) return interpolateTransform(first.transform, first.transform, 1)
  // Easings such as "spring" go past 1 on their way. Here that is cut off, while presets without
  // keyframes do overshoot.
  const at = Math.min(1, Math.max(0, progress))
  // The -1 keeps the last keyframe from opening a section, since progress is at least 0. On a
  // shared border the earlier section is taken.
  const index = list.findIndex((one, place) => one.progress <= at && at <= (list[place + 1]?.progress ?? -1))
  const [from, to] = index < 0 ? [first, last] : [list[index]!, list[index + 1]!]
  const length = to.progress - from.progress
  return interpolateTransform(from.transform, to.transform, length === 0 ? 1 : (at - from.progress) / length)
}

const isNone = (type: string | undefined) => !type || type === 'none'
/**
 * With no length there is nothing to divide by, so the value jumps from 0 to 1 at the moment
 * itself.
 */
const part = (passed: number, length: number) =>
  length > 0 ? Math.min(1, Math.max(0, passed / length)) : passed < 0 ? 0 : 1

export function animatedTransformAt(
  animation: ClipAnimation | undefined,
  time: number,
  start: number,
  duration: number,
): AnimatedTransform {
  const { entranceType = 'none', exitType = 'none' } = animation ?? {}
  if (!animation || (isNone(entranceType) && isNone(exitType))) return identity
  const { entranceDuration = usualLength, entranceDelay = 0, entranceEasing, entranceDirection } = animation
  if (!isNone(entranceType)) {
    // A start of 0, a delay of 100 and a duration of 600 give 0.5 at time 400. During the delay
    // progress is 0, so the clip already has its starting look.
    const progress = part(time - start - entranceDelay, entranceDuration)
    if (progress < 1) {
      const eased = animationEase(progress, entranceEasing)
      const keyframes = presetKeyframes(entranceType, entranceDirection)
      if (keyframes) return sampleAnimationKeyframes(keyframes, eased)
      const rest = animationPresets[entranceType]?.rest ?? {}
      return interpolateTransform(presetStartTransform(entranceType, entranceDirection), rest, eased)
    }
  }
  // An exit without its own duration or easing takes those of the entrance.
  const { exitDuration = entranceDuration, exitDelay = 0, exitEasing = entranceEasing, exitDirection } = animation
  if (!isNone(exitType)) {
    // In a clip from 0 to 1000 an exit of 600 begins at 400 and is half done at 700. Progress
    // stays at 1 during an exit delay, so the clip keeps its final look.
    const progress = part(time - (start + duration - exitDelay - exitDuration), exitDuration)
    if (progress > 0) {
      const eased = animationEase(progress, exitEasing)
      const keyframes = presetKeyframes(exitType, exitDirection)
      // An exit plays the keyframes backwards. Order and progress must both be turned, because
      // sampling expects rising values: 0, 0.3, 1 becomes 0, 0.7, 1. The preset's own list is not
      // altered.
      const backwards = keyframes?.toReversed().map((one) => ({ ...one, progress: 1 - one.progress }))
      if (backwards) return sampleAnimationKeyframes(backwards, eased)
      const rest = animationPresets[exitType]?.rest ?? {}
      return interpolateTransform(rest, presetStartTransform(exitType, exitDirection), eased)
    }
  }
  return identity
}

export type AnimationStyle = { opacity?: number; transform?: string; filter?: string }

type Animated = { animation?: ClipAnimation; startTime: number; duration: number }

/** The same as styles, for a box of this size in pixels. */
export function animationStyleAt(
  { animation, startTime, duration }: Animated,
  time: number,
  width: number,
  height: number,
): AnimationStyle {
  const now = animatedTransformAt(animation, time, startTime, duration)
  if (now === identity) return {}
  const { translateX, translateY, scale, rotation, rotateX, rotateY, opacity, blur } = now
  const isDeep = rotateX !== 0 || rotateY !== 0
  // The order matters in CSS: perspective affects only the functions after it, and translating
  // before scaling keeps the distance unscaled.
  const parts = [
    isDeep && 'perspective(1000px)',
    (translateX !== 0 || translateY !== 0) &&
      `translate(${(translateX / 100) * width}px, ${(translateY / 100) * height}px)`,
    scale !== 1 && `scale(${scale})`,
    rotation !== 0 && `rotate(${rotation}deg)`,
    rotateX !== 0 && `rotateX(${rotateX}deg)`,
    rotateY !== 0 && `rotateY(${rotateY}deg)`,
  ].filter(Boolean)
  return {
    ...(opacity !== 1 && { opacity }),
    ...(parts.length > 0 && { transform: parts.join(' ') }),
    ...(blur > 0 && { filter: `blur(${blur}px)` }),
  }
}

const joined = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' ') || undefined

/** What a transition and an animation make of a clip together. */
export const mergeClipStyles = (transition: TransitionStyle, animation: AnimationStyle): TransitionStyle => ({
  opacity: transition.opacity * (animation.opacity ?? 1),
  transform: joined(transition.transform, animation.transform),
  clipPath: transition.clipPath,
  filter: joined(transition.filter, animation.filter),
})
