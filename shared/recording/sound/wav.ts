import type { SoundData } from './soundData'

export const wavHeaderSize = 44

/** The beginning of a WAV file with 16 bits a sample. */
export function wavHeader(frames: number, channels: number, sampleRate: number): Uint8Array<ArrayBuffer> {
  const view = new DataView(new ArrayBuffer(wavHeaderSize))
  const write = (at: number, text: string) => {
    for (let index = 0; index < text.length; index++) view.setUint8(at + index, text.charCodeAt(index))
  }
  const size = frames * channels * 2
  write(0, 'RIFF')
  view.setUint32(4, 36 + size, true)
  write(8, 'WAVE')
  write(12, 'fmt ')
  view.setUint32(16, 16, true)
  view.setUint16(20, 1, true)
  view.setUint16(22, channels, true)
  view.setUint32(24, sampleRate, true)
  view.setUint32(28, sampleRate * channels * 2, true)
  view.setUint16(32, channels * 2, true)
  view.setUint16(34, 16, true)
  write(36, 'data')
  view.setUint32(40, size, true)
  return new Uint8Array(view.buffer)
}

/** Samples as they lie in a WAV file. */
export function wavSamples(sound: SoundData): Uint8Array<ArrayBuffer> {
  const { length, numberOfChannels } = sound
  const view = new DataView(new ArrayBuffer(length * numberOfChannels * 2))
  for (let channel = 0; channel < numberOfChannels; channel++) {
    const values = sound.getChannelData(channel)
    for (let frame = 0; frame < length; frame++) {
      const value = Math.max(-1, Math.min(1, values[frame]!))
      view.setInt16((frame * numberOfChannels + channel) * 2, Math.trunc(value * (value < 0 ? 32768 : 32767)), true)
    }
  }
  return new Uint8Array(view.buffer)
}

/** Decoded sound as a file. */
export const audioBufferToWav = (sound: SoundData): Blob =>
  new Blob([wavHeader(sound.length, sound.numberOfChannels, sound.sampleRate), wavSamples(sound)], {
    type: 'audio/wav',
  })
