/*
 * Checks easing, keyframes, animations, transitions and filters at chosen moments, mostly on clips
 * that are 1000 long. The expected numbers show the rules at borders and overlaps, such as which
 * of two animations wins.
 */
import { expect, it } from 'vitest'
import { clipOfMedia } from '~/modules/videos/model/addCommands'
import { newTrack, type VideoClip } from '~/modules/videos/model/film'
import { animatedTransformAt, animationStyleAt } from './animations'
import { animationEase, cubicBezierAt } from './easing'
import { filterString } from './filters'
import { sampleKeyframes } from './keyframes'
import { presetKeyframes } from './presets'
import { findTransitionHolds, transitionStyle, transitionStyleAt } from './transitions'

/**
 * Later fields win, so a test names only what differs from the plain clip.
 */
const clip = (more: Partial<VideoClip> = {}): VideoClip => ({
  ...clipOfMedia({ storageKey: 'a', name: 'a', type: 'video', duration: 1000 }),
  ...more,
})

it('eases', () => {
  // Control points on the diagonal make a straight line, so the value equals the time.
  expect(cubicBezierAt(0.3, 0, 0, 1, 1)).toBeCloseTo(0.3)
  expect(cubicBezierAt(0.5, 0.25, 0.1, 0.25, 1)).toBeCloseTo(0.8024, 3)
  // Progress beyond 1 is clamped before easing.
  expect(animationEase(1.2, 'ease-in')).toBe(1)
  expect(animationEase(0.5, 'spring')).toBeCloseTo(1.0156, 3)
})

it('goes from keyframe to keyframe, in whatever order they lie', () => {
  // The later keyframe comes first on purpose, so sampling has to sort. "hold" keeps 10 up to 999,
  // and 20 begins exactly at 1000.
  const keys = [
    { time: 1000, value: 20 },
    { time: 0, value: 10, easing: 'hold' },
  ]
  expect([0, 999, 1000, 5000].map((time) => sampleKeyframes(keys, time))).toEqual([10, 10, 20, 20])
  expect(
    sampleKeyframes(
      [
        { time: 0, value: 0 },
        { time: 100, value: 10 },
      ],
      25,
    ),
  ).toBe(2.5)
  expect(sampleKeyframes([], 5)).toBeUndefined()
})

it('lets things come before they go, and go as they came', () => {
  // In a clip of 1000 the entrance covers 0 to 600 and the exit 400 to 1000, so they overlap from
  // 400 to 600.
  const animation = { entranceType: 'fade', entranceDuration: 600, exitType: 'slide', exitDuration: 600 }
  const at = (time: number) => animatedTransformAt(animation, time, 0, 1000)
  expect(at(300)).toMatchObject({ opacity: 0.5, translateY: 0 })
  // The exit's time has begun, but the entrance is not finished and still decides alone.
  expect(at(500).translateY).toBe(0)
  expect(at(700)).toMatchObject({ opacity: 0.5, translateY: 50 })
  // A shift of 50 percent in a box 80 high is 40 pixels.
  expect(animationStyleAt(clip({ animation }), 700, 200, 80)).toEqual({
    opacity: 0.5,
    transform: 'translate(0px, 40px)',
  })
  expect(presetKeyframes('bounce', 'right')?.[0]?.transform).toMatchObject({ x: 75, y: 0 })
})

it('shows the next clip behind one that leaves', () => {
  const out = { type: 'fade', duration: 400 } as const
  const first = clip({ transitions: { out } })
  // The transition fills the last 400 of the clip: 599 lies just before it, 800 is halfway, and at
  // 1000 it no longer applies.
  expect([599, 800, 1000].map((time) => transitionStyleAt(first, time).opacity)).toEqual([1, 0.5, 1])
  const next = clip({ id: 'next', startTime: 1000 })
  const track = (clips: VideoClip[]) => [{ ...newTrack([], 'video', 'Films'), clips }]
  // The clips are passed in reverse order, and the follower is still found.
  expect(findTransitionHolds(track([next, first]), 800)).toMatchObject([{ holdTime: 1000, transitionProgress: 0.5 }])
  // No hold is expected across a gap, nor, in the next check, where the follower is audio.
  expect(findTransitionHolds(track([first, { ...next, startTime: 3000 }]), 800)).toEqual([])
  expect(findTransitionHolds(track([first, { ...next, type: 'audio' }]), 800)).toEqual([])
  // A quarter of the way leaves 75 percent cut off from the right edge.
  expect(transitionStyle('wipe-left', 0.25, 1, false).clipPath).toBe('inset(0 75% 0 0)')
  expect(transitionStyle('spin', 0.25, 1, true)).toEqual({ opacity: 0.75 })
})

it('leaves neutral filters out', () => {
  expect(filterString({ brightness: 100, hue: 0, sepia: 20 }, 'blur(4px)')).toBe('blur(4px) sepia(20%)')
  expect(filterString({ contrast: 100 })).toBeUndefined()
})
