import { expect, it } from 'vitest'
import { layOutStrip, stripXToTime, timeToStripX } from './stripLayout'

const words = [1, 2, 4].map((start) => ({ text: 'word', start }))
const { markers, breaks, chips } = layOutStrip(words, [0, 2], () => 40)

it('stands still between words, and moves evenly from one to the next', () => {
  expect(markers.map(({ centerX }) => centerX)).toEqual([20, 66, 130])
  expect([0, 0.5, 1, 1.5, 3, 9].map((time) => timeToStripX(time, markers))).toEqual([0, 10, 20, 43, 98, 130])
  expect(timeToStripX(2, [])).toBe(120)
  expect(timeToStripX(0, [{ start: 0, centerX: 20 }])).toBe(20)
})

it('leads back from each place to its time', () => {
  for (const time of [0, 0.5, 1, 1.5, 3, 4])
    expect(stripXToTime(timeToStripX(time, markers), markers)).toBeCloseTo(time)
})

it('parts the captions by a line in the middle of their gap', () => {
  expect(breaks).toHaveLength(1)
  expect(breaks[0]! - (chips[1]!.left + chips[1]!.width)).toBe(chips[2]!.left - breaks[0]!)
})
