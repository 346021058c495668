import { expect, it } from 'vitest'
import { rangesFrom, shareRanges, type Range } from './ranges'

it.each<[string, number, [number, number][], Range[]]>([
  ['a first run', 0, [], [[0, null]]],
  [
    'what was left out, and then the rest',
    300,
    [
      [300, 1250],
      [1600, 2500],
    ],
    [
      [300, 1250],
      [1600, 2500],
      [5000, null],
    ],
  ],
  ['everything anew', 0, [[300, 1250]], [[0, null]]],
])('brings %s', (_, after, gaps, ranges) => expect(rangesFrom(after, gaps, 5000)).toEqual(ranges))

it.each<[string, Range[], number, number, Range[][]]>([
  ['equal parts', [[0, null]], 2, 10, [[[0, 5]], [[5, null]]]],
  [
    'parts across gaps',
    [
      [0, 4],
      [6, null],
    ],
    2,
    10,
    [[[0, 4]], [[6, null]]],
  ],
  ['no more workers than positions', [[8, null]], 4, 10, [[[8, 9]], [[9, null]]]],
  ['one worker that waits for what comes', [[10, null]], 4, 10, [[[10, null]]]],
  [
    'a gap with nothing after it yet',
    [
      [2, 4],
      [10, null],
    ],
    1,
    10,
    [
      [
        [2, 4],
        [10, null],
      ],
    ],
  ],
])('makes %s', (_, ranges, workers, highest, shares) => expect(shareRanges(ranges, workers, highest)).toEqual(shares))
