import { type SoundData, soundOf } from '~/shared/recording/sound/soundData'

/** Grains of some 40 ms, each half over the one before. */
const hop = 1024
const reach = 480

/** Where a sound at another speed goes on. */
export type Stretching = { grain: number; last: number; tail: Float32Array[] }

export const beginStretching = (): Stretching => ({ grain: 0, last: -hop, tail: [] })

const fade = Float32Array.from({ length: 2 * hop }, (_, index) => 0.5 - 0.5 * Math.cos((Math.PI * index) / hop))

/** How far a sound has to be read beyond what is played of it. */
export const stretchMargin = 2 * hop + 2 * reach

/** The shift with which a grain goes on most smoothly from the one before. */
function bestShift(values: Float32Array, wanted: number, expected: number): number {
  let [best, shift] = [-Infinity, 0]
  for (let by = -reach; by <= reach; by += 8) {
    let sum = 0
    for (let index = 0; index < hop; index += 8)
      sum += (values[wanted + by + index] ?? 0) * (values[expected + index] ?? 0)
    if (sum > best) [best, shift] = [sum, by]
  }
  return shift
}

/**
 * The next `count` samples, a multiple of half a grain, of a sound that is played faster or slower and keeps its pitch.
 * `offset` is the place of the first value of `sound` in the source.
 */
export function stretchSound(
  sound: SoundData,
  offset: number,
  rate: number,
  count: number,
  state: Stretching,
): SoundData {
  const sources = Array.from({ length: sound.numberOfChannels }, (_, channel) => sound.getChannelData(channel))
  const stretched = sources.map(() => new Float32Array(count + hop))
  stretched.forEach((values, channel) => values.set(state.tail[channel] ?? []))
  for (let at = 0; at < count; at += hop) {
    const wanted = Math.round(state.grain * hop * rate) - offset
    const expected = state.last + hop - offset
    const from = state.grain === 0 ? wanted : wanted + bestShift(sources[0]!, wanted, expected)
    sources.forEach((source, channel) => {
      const values = stretched[channel]!
      for (let index = 0; index < 2 * hop; index++)
        values[at + index]! += (source[from + index] ?? 0) * (state.grain === 0 && index < hop ? 1 : fade[index]!)
    })
    state.last = from + offset
    state.grain++
  }
  state.tail = stretched.map((values) => values.slice(count))
  return soundOf(
    stretched.map((values) => values.subarray(0, count)),
    sound.sampleRate,
  )
}
