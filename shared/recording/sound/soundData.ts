/** Decoded sound, as an `AudioBuffer` has it. Workers have none. */
export type SoundData = {
  sampleRate: number
  length: number
  numberOfChannels: number
  getChannelData: (channel: number) => Float32Array
}

export const soundOf = (channels: Float32Array[], sampleRate: number): SoundData => ({
  sampleRate,
  length: channels[0]?.length ?? 0,
  numberOfChannels: channels.length,
  getChannelData: (channel) => channels[channel] ?? new Float32Array(0),
})
