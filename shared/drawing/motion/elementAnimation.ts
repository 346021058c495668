import type { Direction } from './animationState'

/** How an element comes onto its page. */
export type ElementAnimation = {
  type: string
  direction?: Direction
  /** Both in milliseconds. */
  duration?: number
  delay?: number
  easing?: Easing
}

export const usualDuration = 500

/** The control points of each curve. */
export const easings = {
  easeOut: [0, 0, 0.58, 1],
  easeInOut: [0.42, 0, 0.58, 1],
  easeIn: [0.42, 0, 1, 1],
  linear: [0, 0, 1, 1],
  overshoot: [0.34, 1.56, 0.64, 1],
} satisfies Record<string, [number, number, number, number]>

export type Easing = keyof typeof easings
