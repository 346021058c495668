import type { TimeRange } from '~/modules/create/shortVideos/film/cuts'

const pitch = 1000
const loudness = 0.25
/** In seconds, at both ends. */
const fade = 0.02

/** Puts a tone in the place of what is heard in some stretches. `start` is when the sound begins, in seconds. */
export function bleepSound(channels: Float32Array[], rate: number, start: number, ranges: TimeRange[]): void {
  const length = channels[0]?.length ?? 0
  for (const range of ranges) {
    const from = Math.max(0, Math.floor((range.start - start) * rate))
    const to = Math.min(length, Math.ceil((range.end - start) * rate))
    for (let at = from; at < to; at++) {
      const time = start + at / rate
      const edge = Math.min(1, Math.max(0, Math.min(time - range.start, range.end - time) / fade))
      const value = Math.sin(2 * Math.PI * pitch * time) * loudness * edge
      for (const channel of channels) channel[at] = value
    }
  }
}
