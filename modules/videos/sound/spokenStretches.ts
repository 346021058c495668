import type { Wave } from '~/modules/videos/media/mediaWorker'
import type { TranscriptWord } from '~/shared/recording/sound/removableRanges'

/** Of the loudest moment, and in any case. */
const quiet = { share: 0.12, least: 0.02 }
/** Within a word it may be silent for so long, in seconds. */
const breath = 0.2

/** Where a part of a file is loud enough to be speech, from `from` on: words without letters, which is enough to find pauses. */
export function spokenStretches({ peaks, loudest, perSecond }: Wave, from: number, to: number): TranscriptWord[] {
  const limit = Math.max(quiet.least, loudest * quiet.share)
  const stretches: { text: string; start: number; end: number }[] = []
  const [first, last] = [Math.floor((from / 1000) * perSecond), Math.ceil((to / 1000) * perSecond)]
  for (let at = first; at < Math.min(last, peaks.length); at++) {
    if ((peaks[at]! / 255) * loudest < limit) continue
    const start = (at - first) / perSecond
    const before = stretches.at(-1)
    if (before && start - before.end <= breath) before.end = start + 1 / perSecond
    else stretches.push({ text: '–', start, end: start + 1 / perSecond })
  }
  return stretches
}
