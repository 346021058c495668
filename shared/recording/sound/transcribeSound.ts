import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import type { TranscriptWord } from './removableRanges'
import { type SoundData, soundOf } from './soundData'
import { audioBufferToWav } from './wav'

/** In seconds: what is sent at once, and how far before its end a quiet moment is looked for. */
const longest = 240
const spare = 20

/** Where it is quietest near the end of a piece, so that no word is cut in two. */
function quietEnd(samples: Float32Array, from: number, rate: number): number {
  const end = from + longest * rate
  if (end >= samples.length) return samples.length
  const window = Math.round(rate / 5)
  let [best, quietest] = [end, Infinity]
  for (let at = end - spare * rate; at + window <= end; at += window) {
    let sum = 0
    for (let index = at; index < at + window; index += 4) sum += Math.abs(samples[index]!)
    if (sum < quietest) [best, quietest] = [at + Math.round(window / 2), sum]
  }
  return best
}

type AskForWords = (file: Blob, signal?: AbortSignal) => Promise<TranscriptWord[]>

const askGateway: AskForWords = async (file, signal) =>
  (await createAIGatewayClient().transcribe(await dataUrlOf(file), signal)).words

/** What is said in a sound, word by word. It throws where nobody can write it down. */
export async function transcribeSound(
  sound: SoundData,
  onProgress: (part: number) => void,
  signal?: AbortSignal,
  ask = askGateway,
): Promise<TranscriptWord[]> {
  const samples = sound.getChannelData(0)
  const { sampleRate } = sound
  const all: TranscriptWord[] = []
  for (let from = 0; from < samples.length;) {
    const to = quietEnd(samples, from, sampleRate)
    const offset = from / sampleRate
    const file = audioBufferToWav(soundOf([samples.subarray(from, to)], sampleRate))
    // oxlint-disable-next-line no-await-in-loop -- one after the other: the provider has its limits
    const words = await ask(file, signal)
    const later = (time: number | undefined) => (time === undefined ? undefined : time + offset)
    all.push(...words.map((word) => ({ ...word, start: later(word.start), end: later(word.end) })))
    from = to
    onProgress(from / samples.length)
  }
  return all
}
