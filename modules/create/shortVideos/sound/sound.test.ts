import { expect, it } from 'vitest'
import { layScript } from '~/modules/create/shortVideos/captions/layScript'
import { soundOf } from '~/shared/recording/sound/soundData'
import { noiseGains } from './cleanSound'
import { findSilences } from './findSilences'

const rate = 1000
/** A second for each sign: "#" is loud, "." is silent. */
const sound = (pattern: string) =>
  soundOf(
    [
      Float32Array.from({ length: pattern.length * rate }, (_, at) =>
        pattern[Math.floor(at / rate)] === '#' ? 0.5 : 0.001,
      ),
    ],
    rate,
  )

it.each([
  [
    '#..#.#',
    [
      [1, 3],
      [4, 5],
    ],
  ],
  // Who films themselves steps back before they speak.
  ['..#', [[0, 2]]],
  ['#..', [[1, 3]]],
  ['###', []],
  ['...', []],
])('finds the silences of %s', (pattern, expected) => {
  expect(findSilences(sound(pattern)).map(({ start, end }) => [start, end])).toEqual(expected)
})

it('counts as silence what is quieter and longer than wished', () => {
  expect(findSilences(sound('#.#'), { threshold: -35, minimum: 1.5 })).toEqual([])
  expect(findSilences(sound('#.#'), { threshold: -70, minimum: 0.5 })).toEqual([])
})

it('lays a script over what was spoken, and no word into a silence', () => {
  const words = layScript('Pure cobalt. It only needed the heat.', sound('.##...###'), 9)
  expect(words.map(({ text }) => text).join(' ')).toBe('Pure cobalt. It only needed the heat.')
  expect(words[0]!.start).toBeCloseTo(1, 1)
  expect(words.at(-1)!.end).toBeCloseTo(9, 1)
  expect(words.filter(({ start }) => start >= 3 && start < 6)).toEqual([])
  expect(words.every(({ start }, index) => start >= (words[index - 1]?.start ?? 0))).toBe(true)
})

it('makes it quieter where only the room is heard, and leaves speech as loud as it is', () => {
  const gains = noiseGains(sound('.##.'))
  const at = (second: number) => gains[Math.round((second / 4) * gains.length)]
  expect([at(0.5), at(1.5), at(2.5)]).toEqual([expect.closeTo(0.15), 1, 1])
  expect(at(3.8)).toBeLessThan(0.2)
})
