import { AudioSampleSink, type InputAudioTrack } from 'mediabunny'
import { type SoundData, soundOf } from './soundData'

/** Decodes a part of a track, in seconds. What lies before and after it is silent. */
export async function readSound(track: InputAudioTrack, from: number, to: number): Promise<SoundData> {
  const rate = await track.getSampleRate()
  const count = Math.min(2, await track.getNumberOfChannels())
  const first = Math.floor(from * rate)
  const channels = Array.from({ length: count }, () => new Float32Array(Math.max(0, Math.ceil(to * rate) - first)))
  for await (const sample of new AudioSampleSink(track).samples(Math.max(0, from), Math.max(0, to))) {
    const start = Math.round(sample.timestamp * rate) - first
    channels.forEach((channel, planeIndex) => {
      const options = { planeIndex, format: 'f32-planar' } as const
      const values = new Float32Array(sample.allocationSize(options) / 4)
      sample.copyTo(values, options)
      const skipped = Math.max(0, -start)
      const room = channel.length - Math.max(0, start)
      if (room > 0 && skipped < values.length) channel.set(values.subarray(skipped, skipped + room), Math.max(0, start))
    })
    sample.close()
  }
  return soundOf(channels, rate)
}
