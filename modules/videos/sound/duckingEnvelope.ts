import type { SoundData } from '~/shared/recording/sound/soundData'

export type DuckingSource = {
  buffer: SoundData
  /** 0 to 100. */
  volume: number
  startTimeMs: number
  trimStartMs: number
  durationMs: number
  playbackRate?: number
  /** Music that makes room: it is not listened to. */
  autoDuck: boolean
}

/** Music goes down to a quarter in a fifth of a second, and comes back more slowly. */
const lowered = 0.25
const attack = 200
const release = 600
export const duckingWindow = 50
/** Quieter than this is a room, not a voice. */
const threshold = 0.04

/** How loud music may be, once for each window of samples, while others are heard. */
export function duckingEnvelope(
  sources: DuckingSource[],
  totalSamples: number,
  sampleRate: number,
  windowSamples: number,
): Float32Array {
  const energy = new Float32Array(Math.ceil(totalSamples / windowSamples))
  for (const { buffer, volume, autoDuck, startTimeMs, trimStartMs, durationMs, playbackRate = 1 } of sources) {
    const gain = volume / 100
    if (autoDuck || gain <= 0) continue
    const samples = buffer.getChannelData(0)
    const start = Math.floor((startTimeMs / 1000) * sampleRate)
    const from = Math.floor((trimStartMs / 1000) * buffer.sampleRate)
    const length = Math.floor((durationMs / 1000) * sampleRate)
    const step = (buffer.sampleRate / sampleRate) * playbackRate
    for (let index = 0; index < length; index++) {
      const [to, at] = [start + index, Math.floor(from + index * step)]
      if (to < 0 || to >= totalSamples || at >= samples.length) continue
      const value = samples[at]! * gain
      energy[Math.floor(to / windowSamples)]! += value * value
    }
  }
  const [down, up] = [attack, release].map((time) => (1 - lowered) / Math.max(1, Math.round(time / duckingWindow)))
  let gain = 1
  return energy.map((sum) => {
    const target = Math.sqrt(sum / windowSamples) > threshold ? lowered : 1
    if (target < gain) gain = Math.max(target, gain - down!)
    else if (target > gain) gain = Math.min(target, gain + up!)
    return gain
  })
}
