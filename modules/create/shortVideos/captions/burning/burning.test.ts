import { expect, it } from 'vitest'
import { leftOfPiece } from '~/modules/create/shortVideos/film/cuts'
import { bleepSound } from './bleep'

const rate = 48_000

it('puts a tone over a name and leaves nothing of it, in whatever pieces the sound comes', () => {
  const voice = () => new Float32Array(rate).fill(0.9)
  const [first, second] = [[voice(), voice()], [voice()]]
  const name = [{ start: 0.5, end: 1.5 }]
  bleepSound(first, rate, 0, name)
  bleepSound(second, rate, 1, name)
  expect(first[0]!.subarray(0, rate / 2).every((value) => value > 0.8)).toBe(true)
  expect(first[1]!.subarray(rate / 2).every((value) => Math.abs(value) <= 0.25)).toBe(true)
  expect(second[0]!.findIndex((value) => value > 0.8)).toBe(rate / 2)
  const crossings = first[0]!
    .subarray(rate / 2)
    .filter((value, index, all) => index > 0 && value > 0 && all[index - 1]! <= 0)
  expect(crossings.length).toBeGreaterThan(495)
  // Both ends are soft.
  expect(Math.max(...first[0]!.subarray(rate / 2, rate / 2 + 100))).toBeLessThan(0.05)
})

it('closes the gap where sound was cut out', () => {
  const piece = { timestamp: 1, numberOfFrames: 1000, sampleRate: 1000 }
  const cuts = [
    { start: 0, end: 0.5 },
    { start: 1.2, end: 1.4 },
    { start: 1.9, end: 3 },
  ]
  const left = leftOfPiece(cuts, piece).map(({ from, to, time }) => [from, to, Math.round(time * 1000)])
  expect(left).toEqual([
    [0, 200, 500],
    [400, 900, 700],
  ])
  expect(leftOfPiece([{ start: 0, end: 5 }], piece)).toEqual([])
})
