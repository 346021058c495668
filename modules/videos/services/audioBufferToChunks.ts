import type { SoundData } from '~/shared/recording/sound/soundData'

export type AudioChunk = {
  format: 'f32-planar'
  sampleRate: number
  numberOfFrames: number
  numberOfChannels: number
  /** In microseconds from the start of the sound. */
  timestamp: number
  data: Float32Array<ArrayBuffer>
}

/** Cuts sound into pieces as encoders take them. */
export function* audioBufferToChunks(sound: SoundData, length = 20): Generator<AudioChunk> {
  const { sampleRate, numberOfChannels } = sound
  const most = Math.floor((length / 1000) * sampleRate)
  for (let from = 0; from < sound.length; from += most) {
    const numberOfFrames = Math.min(most, sound.length - from)
    const data = new Float32Array(numberOfFrames * numberOfChannels)
    for (let channel = 0; channel < numberOfChannels; channel++)
      data.set(sound.getChannelData(channel).subarray(from, from + numberOfFrames), channel * numberOfFrames)
    const timestamp = Math.floor((from / sampleRate) * 1_000_000)
    yield { format: 'f32-planar', sampleRate, numberOfFrames, numberOfChannels, timestamp, data }
  }
}
