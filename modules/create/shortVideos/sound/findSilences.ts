import type { SoundData } from '~/shared/recording/sound/soundData'

/** In seconds. */
export type SilenceRange = { start: number; end: number; duration: number }

/** In dB, and in seconds. */
export type SilenceWishes = { threshold: number; minimum: number }
export const usualWishes: SilenceWishes = { threshold: -35, minimum: 0.6 }

/** So finely is looked, in seconds. */
const step = 0.01

export const silenceRange = (start: number, end: number): SilenceRange => ({ start, end, duration: end - start })

/** Where it is quieter than wished for long enough, also before the first word. */
export function findSilences(sound: SoundData, { threshold, minimum }: SilenceWishes = usualWishes): SilenceRange[] {
  const limit = 10 ** (threshold / 20)
  const { sampleRate, length, numberOfChannels } = sound
  const channels = Array.from({ length: numberOfChannels }, (_, channel) => sound.getChannelData(channel))
  const size = Math.max(1, Math.round(sampleRate * step))
  const isLoud = (from: number) => {
    for (const channel of channels)
      for (let at = from; at < Math.min(length, from + size); at++) if (Math.abs(channel[at]!) > limit) return true
    return false
  }
  const found: SilenceRange[] = []
  let begin: number | undefined
  const end = (at: number) => {
    if (begin !== undefined && at - begin >= minimum * sampleRate)
      found.push(silenceRange(begin / sampleRate, at / sampleRate))
    begin = undefined
  }
  for (let at = 0; at < length; at += size) {
    if (isLoud(at)) end(at)
    else begin ??= at
  }
  // Where nothing is heard at all, nobody pauses, and nothing would be left.
  if (begin !== 0) end(length)
  return found
}
