import { openMedia } from './openMedia'
import { readSound } from './readSound'
import { type SoundData, soundOf } from './soundData'

/** Enough for speech, and small enough for an hour of it. */
export const speechRate = 16_000
const piece = 30

/** All channels as one, at the rate of speech. */
function forSpeech(sound: SoundData): Float32Array {
  const channels = Array.from({ length: sound.numberOfChannels }, (_, channel) => sound.getChannelData(channel))
  const pace = sound.sampleRate / speechRate
  return Float32Array.from({ length: Math.floor(sound.length / pace) }, (_, index) => {
    const [from, to] = [
      Math.floor(index * pace),
      Math.max(Math.floor(index * pace) + 1, Math.floor((index + 1) * pace)),
    ]
    let sum = 0
    for (const channel of channels) for (let at = from; at < to; at++) sum += channel[at] ?? 0
    return sum / (to - from) / channels.length
  })
}

/** What is heard in a part of a file, in ms; nothing where it has no sound or can't be read. */
export async function soundOfFile(source: Blob | string, from = 0, to = Infinity): Promise<SoundData | undefined> {
  const input = openMedia(source)
  try {
    const track = await input.getPrimaryAudioTrack()
    if (!track) {
      console.warn('No audio track found in video')
      return undefined
    }
    const end = Math.min(to / 1000, await input.computeDuration([track]))
    const pieces: Float32Array[] = []
    for (let start = from / 1000; start < end; start += piece)
      // oxlint-disable-next-line no-await-in-loop -- decoded piece after piece, as a whole film would not fit
      pieces.push(forSpeech(await readSound(track, start, Math.min(end, start + piece))))
    const samples = new Float32Array(pieces.reduce((sum, { length }) => sum + length, 0))
    let at = 0
    for (const one of pieces) {
      samples.set(one, at)
      at += one.length
    }
    return samples.length > 0 ? soundOf([samples], speechRate) : undefined
  } catch (error) {
    console.warn('Failed to extract audio from video:', error)
    return undefined
  } finally {
    input.dispose()
  }
}
