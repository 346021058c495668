import { type SoundData, soundOf } from '~/shared/recording/sound/soundData'

export type AudioSegment = {
  buffer: SoundData
  startMs: number
  clipDurationMs: number
  trimStartMs: number
  playbackRate?: number
}

/** Several sounds as one, for whoever has to hear what is said. */
export function mixAudioSegments(segments: AudioSegment[], totalMs: number, sampleRate = 44_100): SoundData {
  const mixed = new Float32Array(Math.ceil((totalMs / 1000) * sampleRate))
  const whole = Math.floor((totalMs / 1000) * sampleRate)
  for (const { buffer, startMs, clipDurationMs, trimStartMs, playbackRate = 1 } of segments) {
    const source = buffer.getChannelData(0)
    const to = Math.floor((startMs / 1000) * sampleRate)
    const from = Math.floor((trimStartMs / 1000) * buffer.sampleRate)
    const step = (buffer.sampleRate / sampleRate) * playbackRate
    const count = Math.min(Math.floor((clipDurationMs / 1000) * sampleRate), whole - to)
    for (let index = 0; index < count; index++) {
      const at = from + Math.floor(index * step)
      if (at >= source.length) break
      mixed[to + index]! += source[at]!
    }
  }
  let loudest = 1
  for (const value of mixed) loudest = Math.max(loudest, Math.abs(value))
  if (loudest > 1) for (let index = 0; index < mixed.length; index++) mixed[index]! /= loudest
  return soundOf([mixed], sampleRate)
}
