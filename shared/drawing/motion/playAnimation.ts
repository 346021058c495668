import {
  animationMotionProps,
  animationRevealStyle,
  animationStartState,
  animationTransform,
  cubicBezierEase,
  interpolateAnimationState,
  knownKind,
} from './animationState'
import { easings, type ElementAnimation, usualDuration } from './elementAnimation'

const samples = 24
/** From how far a turn in depth is looked at. */
const distance = 'perspective(1000px)'

type Look = { transform: string; opacity: number; filter: string }

/** One moment of the movement, over the look that the element has at rest. */
function keyframeAt(animation: ElementAnimation, time: number, rest: Look): Keyframe {
  const { type: stored, direction, easing = 'easeOut' } = animation
  const type = knownKind(stored)
  const progress = cubicBezierEase(time, ...easings[easing])
  const state = interpolateAnimationState(animationStartState(stored, direction), { x: 0, y: 0 }, progress)
  const within = Math.min(1, Math.max(0, state.opacity)) * rest.opacity
  if (type === 'wipe') {
    const { clipPath = 'inset(0)' } = animationRevealStyle(state)
    return { clipPath: String(clipPath), opacity: within }
  }
  const { rotateX, rotateY, rotateZ, filter } = animationMotionProps(state)
  const depth =
    rotateX || rotateY || rotateZ
      ? [distance, `rotateX(${rotateX}deg)`, `rotateY(${rotateY}deg)`, `rotateZ(${rotateZ}deg)`]
      : []
  const flat = animationTransform(state)
  const transform = [...depth, flat === 'none' ? '' : flat, rest.transform].filter(Boolean).join(' ') || 'none'
  return { transform, opacity: within, ...(type === 'blur' && { filter: `${filter} ${rest.filter}` }) }
}

/** Nobody who asked for less movement gets any: all is there at once. */
const isCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** Lets the box of an element come in. Until it begins the element is not there yet. */
export function playAnimation(box: HTMLElement, animation: ElementAnimation): Animation | undefined {
  const { duration = usualDuration, delay = 0 } = animation
  if (isCalm() || animation.type === 'none') return undefined
  const { transform, opacity, filter } = box.style
  const rest = { transform, filter, opacity: opacity === '' ? 1 : Number(opacity) }
  const keyframes = Array.from({ length: samples + 1 }, (_, step) => keyframeAt(animation, step / samples, rest))
  return box.animate(keyframes, { duration, delay, fill: 'backwards' })
}

/** Lets what came in go out the same way. It stays away. */
export function playBack(animation: Animation): void {
  animation.effect?.updateTiming({ fill: 'both' })
  animation.reverse()
}
