import type { CSSProperties } from 'react'

/** How an element stands at one moment of its movement. A field that is absent is as at rest. */
export type AnimationState = {
  x?: number
  y?: number
  scaleX?: number
  scaleY?: number
  /** In the plane of the page; all turns in degrees. */
  rotation?: number
  rotateX?: number
  rotateY?: number
  rotateZ?: number
  skewX?: number
  skewY?: number
  opacity?: number
  blur?: number
}

export const directions = ['left', 'right', 'up', 'down'] as const
export type Direction = (typeof directions)[number]

export type AnimationKind = keyof typeof presets

type Preset = { initial: AnimationState; supportsDirection?: boolean }

const presets = {
  fade: { initial: { opacity: 0 } },
  slide: { initial: { x: -300, opacity: 0 }, supportsDirection: true },
  rise: { initial: { y: 60, opacity: 0 } },
  zoom: { initial: { scaleX: 0.3, scaleY: 0.3, opacity: 0 } },
  wipe: { initial: { scaleX: 0 } },
  bounce: { initial: { y: -75, opacity: 0 }, supportsDirection: true },
  flip: { initial: { rotateY: -90, opacity: 0 }, supportsDirection: true },
  rotate: { initial: { rotation: -180, opacity: 0 } },
  roll: { initial: { x: -200, rotation: -360, opacity: 0 }, supportsDirection: true },
  lightSpeed: { initial: { x: 200, skewX: -30, opacity: 0 }, supportsDirection: true },
  blur: { initial: { blur: 20, opacity: 0 } },
} satisfies Record<string, Preset>

/** Movements that older designs name, by those that come nearest. What is stored stays as it is. */
const nearest: Record<string, AnimationKind | undefined> = {
  swing: 'rotate',
  scrapbookA: 'zoom',
  scrapbookB: 'rotate',
  stomp: 'zoom',
  tilt: 'rotate',
  tectonic: 'slide',
  wiggle: 'rotate',
  waterMirror: 'flip',
  yoyo: 'bounce',
  backAndDown: 'bounce',
  baseline: 'rise',
  breathe: 'zoom',
  bubbleAcrobatic: 'bounce',
  flicker: 'fade',
  magicBlock: 'wipe',
  movingNeon: 'fade',
  jackInTheBox: 'zoom',
  textAscend: 'rise',
  textLetterShift: 'slide',
  textLetterStroke: 'wipe',
  typewriter: 'wipe',
  drop: 'bounce',
  elastic: 'zoom',
  scale: 'zoom',
}

/** The movement that is played for what is stored; nothing for a name that nobody knows. */
export const knownKind = (kind: string): AnimationKind | undefined =>
  Object.hasOwn(presets, kind) ? (kind as AnimationKind) : nearest[kind]

function presetOf(kind: string): Preset | undefined {
  const known = knownKind(kind)
  return known && presets[known]
}

export const takesDirection = (kind: string): boolean => presetOf(kind)?.supportsDirection === true

const fromRight: Record<string, AnimationState> = {
  lightSpeed: { x: 200, skewX: -30 },
  roll: { x: 200, rotation: 360 },
}

/** Where an element comes from: "up" is from above. */
const starts: Record<string, Record<Direction, AnimationState>> = {
  slide: { up: { x: 0, y: -300 }, down: { x: 0, y: 300 }, left: { x: -300, y: 0 }, right: { x: 300, y: 0 } },
  bounce: { up: { y: -75 }, down: { y: 75 }, left: { x: -75, y: 0 }, right: { x: 75, y: 0 } },
  flip: {
    up: { rotateX: -90, rotateY: undefined },
    down: { rotateX: 90, rotateY: undefined },
    left: { rotateY: 90 },
    right: { rotateY: -90 },
  },
  lightSpeed: {
    up: fromRight.lightSpeed ?? {},
    down: fromRight.lightSpeed ?? {},
    left: { x: -200, skewX: 30 },
    right: fromRight.lightSpeed ?? {},
  },
  roll: {
    up: fromRight.roll ?? {},
    down: fromRight.roll ?? {},
    left: { x: -200, rotation: -360 },
    right: fromRight.roll ?? {},
  },
}

export function animationStartState(kind: string, direction?: Direction): AnimationState {
  const preset = presetOf(kind)
  return {
    ...preset?.initial,
    ...(preset?.supportsDirection && direction && starts[knownKind(kind) ?? '']?.[direction]),
  }
}

/** The progress along the curve from (0, 0) to (1, 1) with these control points. */
export function cubicBezierEase(t: number, x1: number, y1: number, x2: number, y2: number): number {
  const axis = (first: number, second: number) => {
    const c = 3 * first
    const b = 3 * (second - first) - c
    const a = 1 - c - b
    return { at: (s: number) => ((a * s + b) * s + c) * s, slope: (s: number) => (3 * a * s + 2 * b) * s + c }
  }
  const across = axis(x1, x2)
  let s = t
  for (let step = 0; step < 8; step++) {
    const miss = across.at(s) - t
    const slope = across.slope(s)
    if (Math.abs(miss) < 0.000001 || Math.abs(slope) < 0.000001) break
    s -= miss / slope
  }
  return axis(y1, y2).at(s)
}

const atRest: Required<AnimationState> = {
  x: 0,
  y: 0,
  scaleX: 1,
  scaleY: 1,
  rotation: 0,
  rotateX: 0,
  rotateY: 0,
  rotateZ: 0,
  skewX: 0,
  skewY: 0,
  opacity: 1,
  blur: 0,
}

/** A place that only one end names is the same all the way. */
export function interpolateAnimationState(
  from: AnimationState,
  to: AnimationState,
  progress: number,
): Required<AnimationState> {
  const state = { ...atRest }
  for (const field of Object.keys(atRest) as (keyof AnimationState)[]) {
    const isPlace = field === 'x' || field === 'y'
    const start = from[field] ?? (isPlace ? to[field] : undefined) ?? atRest[field]
    const end = to[field] ?? (isPlace ? from[field] : undefined) ?? atRest[field]
    state[field] = start + (end - start) * progress
  }
  return state
}

/** With scale, where there is one. */
export function animationTransform(state: AnimationState): string {
  const { x, y, scaleX, scaleY, rotation, skewX, skewY } = { ...atRest, ...state }
  const scale = scaleX === scaleY ? `scale(${scaleX})` : `scale(${scaleX}, ${scaleY})`
  const parts = [
    (x !== 0 || y !== 0) && `translate(${x}px, ${y}px)`,
    rotation !== 0 && `rotate(${rotation}deg)`,
    (scaleX !== 1 || scaleY !== 1) && scale,
    (skewX !== 0 || skewY !== 0) && `skew(${skewX}deg, ${skewY}deg)`,
  ]
  return parts.filter(Boolean).join(' ') || 'none'
}

const hidden = (scale: number) => `${Math.max(0, 1 - scale) * 100}%`

/** The element is uncovered from its upper left corner, in place of growing. */
export function animationRevealStyle(state: AnimationState): CSSProperties {
  const { scaleX = 1, scaleY = 1, opacity = 1, blur = 0 } = state
  const transform = animationTransform({ ...state, scaleX: 1, scaleY: 1 })
  return {
    ...(transform !== 'none' && { transform }),
    ...((scaleX < 1 || scaleY < 1) && { clipPath: `inset(0 ${hidden(scaleX)} ${hidden(scaleY)} 0)` }),
    ...(opacity !== 1 && { opacity }),
    ...(blur > 0 && { filter: `blur(${blur}px)` }),
  }
}

type MotionProps = Omit<AnimationState, 'rotation' | 'blur'> & { rotate?: number; filter?: string }

/** The same in the words of what plays it, only what is given. */
export function animationMotionProps({ rotation, blur, ...state }: AnimationState): MotionProps {
  const given = Object.entries(state).filter(([, value]) => value !== undefined)
  return {
    ...Object.fromEntries(given),
    ...(rotation !== undefined && { rotate: rotation }),
    ...(blur !== undefined && { filter: `blur(${Math.max(0, blur)}px)` }),
  }
}
