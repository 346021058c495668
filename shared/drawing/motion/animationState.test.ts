import { expect, it } from 'vitest'
import {
  animationRevealStyle,
  animationStartState,
  animationTransform,
  cubicBezierEase,
  interpolateAnimationState,
} from './animationState'

it('begins where the direction says', () => {
  expect(animationStartState('bounce', 'left')).toMatchObject({ x: -75, y: 0 })
  expect(animationStartState('roll', 'up')).toMatchObject({ x: 200, rotation: 360 })
  expect(animationStartState('flip', 'up')).toMatchObject({ rotateX: -90, rotateY: undefined })
  expect(animationStartState('fade', 'left')).toEqual({ opacity: 0 })
  expect(animationStartState('unknown')).toEqual({})
})

it('eases along the curve, also beyond its end', () => {
  expect(cubicBezierEase(0.5, 0, 0, 1, 1)).toBeCloseTo(0.5)
  expect(cubicBezierEase(0.25, 0.25, 0.1, 0.25, 1)).toBeCloseTo(0.4085, 3)
  expect(cubicBezierEase(0.7, 0.34, 1.56, 0.64, 1)).toBeGreaterThan(1)
})

it('keeps a place that only one end names', () => {
  expect(interpolateAnimationState({}, { x: 50, opacity: 0 }, 0.2)).toMatchObject({ x: 50, y: 0, opacity: 0.8 })
})

it('writes only what differs from rest, and uncovers what would be smaller', () => {
  expect(animationTransform({ x: 0, scaleX: 1, opacity: 0.5 })).toBe('none')
  expect(animationTransform({ x: 10, rotation: 45, scaleX: 2, scaleY: 2 })).toBe(
    'translate(10px, 0px) rotate(45deg) scale(2)',
  )
  expect(animationRevealStyle({})).toEqual({})
  expect(animationRevealStyle({ scaleX: 1.2, scaleY: 0.8 }).clipPath).toMatch(/^inset/)
  expect(animationRevealStyle({ scaleX: 1.2, scaleY: 1.2 })).toEqual({})
})
