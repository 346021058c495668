import { findSilences } from '~/modules/create/shortVideos/sound/findSilences'
import { spokenWords } from '~/packages/core/languages/spokenWords'
import { estimatePhraseTimings } from '~/shared/recording/sound/captions'
import type { SoundData } from '~/shared/recording/sound/soundData'
import { timeScript } from '~/shared/recording/sound/timeScript'
import type { CaptionWord } from './captions'

/** Shorter ones belong to speech. */
const breath = { threshold: -35, minimum: 0.35 }

/** Where something is heard, in seconds. */
function loudStretches(sound: SoundData): { start: number; end: number }[] {
  const length = sound.length / sound.sampleRate
  const firstLoud = sound.getChannelData(0).findIndex((value) => Math.abs(value) > 10 ** (breath.threshold / 20))
  const stretches: { start: number; end: number }[] = []
  let start = Math.max(0, firstLoud / sound.sampleRate)
  for (const silence of findSilences(sound, breath)) {
    if (silence.start > start) stretches.push({ start, end: silence.start })
    start = Math.max(start, silence.end)
  }
  return start < length && firstLoud >= 0 ? [...stretches, { start, end: length }] : stretches
}

/** Lays a script over what is heard: each word for as long as it takes to say it, and none into a silence. */
export function layScript(script: string, sound: SoundData | undefined, duration: number): CaptionWord[] {
  const heard = sound ? loudStretches(sound) : []
  const stretches = heard.length > 0 ? heard : [{ start: 0, end: duration }]
  const total = stretches.reduce((sum, { start, end }) => sum + end - start, 0)
  /** When it is in the film, out of the time in which something is heard. */
  const inFilm = (time: number, isEnd: boolean) => {
    let left = time
    for (const { start, end } of stretches) {
      const length = end - start
      if (left < length || (isEnd && left <= length)) return start + left
      left -= length
    }
    return stretches.at(-1)?.end ?? duration
  }
  return timeScript([{ type: 'text', value: script }], total * 1000).flatMap(({ text, startMs, endMs }) =>
    estimatePhraseTimings(spokenWords(text), endMs - startMs).map((word) => {
      const start = inFilm((startMs + word.startMs) / 1000, false)
      return { text: word.text.trim(), start, end: Math.max(start, inFilm((startMs + word.endMs) / 1000, true)) }
    }),
  )
}
