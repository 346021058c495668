import type { SoundData } from '~/shared/recording/sound/soundData'
import type { DenoiseProgress } from './denoiseVideo'

/** "basic" takes off what is too low and too high for a voice; "ai" also makes it quieter between words, and evenly loud. */
export type DenoiseMode = 'basic' | 'ai'

const bands = { basic: [80, 10_000], ai: [100, 8000] } as const
/** In seconds. */
const frame = 0.02
/** How much of the noise between words is left. */
const left = 0.15

/** How loud each moment may be, so that what is as quiet as the noise of the room gets quieter still. */
export function noiseGains(sound: SoundData): Float32Array<ArrayBuffer> {
  const size = Math.max(1, Math.round(sound.sampleRate * frame))
  const samples = sound.getChannelData(0)
  const loudness = Array.from({ length: Math.max(2, Math.ceil(samples.length / size)) }, (_, index) => {
    let sum = 0
    const part = samples.subarray(index * size, (index + 1) * size)
    for (const value of part) sum += value * value
    return Math.sqrt(sum / Math.max(1, part.length))
  })
  // What is there in the quietest tenth is the room; a voice is several times louder.
  const room = loudness.toSorted((one, other) => one - other)[Math.floor(loudness.length / 10)] ?? 0
  let gain = 1
  return Float32Array.from(loudness, (value) => {
    const wanted = room === 0 ? 1 : Math.min(1, Math.max(left, (value / room - 1.5) / 2))
    // Words begin at once and end slowly.
    gain = wanted > gain ? wanted : gain + (wanted - gain) * 0.2
    return gain
  })
}

/** Evenly loud, up to nine tenths of what a file can hold. */
function raise(sound: AudioBuffer): void {
  let peak = 0
  const channels = Array.from({ length: sound.numberOfChannels }, (_, index) => sound.getChannelData(index))
  for (const channel of channels) for (const value of channel) peak = Math.max(peak, Math.abs(value))
  if (peak < 0.001) return
  const factor = Math.min(8, 0.9 / peak)
  for (const channel of channels) for (let at = 0; at < channel.length; at++) channel[at]! *= factor
}

async function filtered(sound: SoundData, mode: DenoiseMode): Promise<AudioBuffer> {
  const { numberOfChannels, length, sampleRate } = sound
  const context = new OfflineAudioContext(numberOfChannels, length, sampleRate)
  const buffer = context.createBuffer(numberOfChannels, length, sampleRate)
  for (let index = 0; index < numberOfChannels; index++)
    buffer.copyToChannel(new Float32Array(sound.getChannelData(index)), index)
  const [low, high] = bands[mode]
  const source = new AudioBufferSourceNode(context, { buffer })
  const last = source
    .connect(new BiquadFilterNode(context, { type: 'highpass', frequency: low }))
    .connect(new BiquadFilterNode(context, { type: 'lowpass', frequency: Math.min(high, sampleRate / 2) }))
  if (mode === 'basic') last.connect(context.destination)
  else {
    const quieter = new GainNode(context)
    quieter.gain.setValueCurveAtTime(noiseGains(sound), 0, length / sampleRate)
    last
      .connect(quieter)
      .connect(new DynamicsCompressorNode(context, { threshold: -28, ratio: 4, attack: 0.005, release: 0.2 }))
      .connect(context.destination)
  }
  source.start()
  const clean = await context.startRendering()
  if (mode === 'ai') raise(clean)
  return clean
}

/** Cleans the sound of a film by the browser's own means. Undefined where it cannot read it. */
async function cleanInBrowser(film: Blob, mode: DenoiseMode, tell: (progress: DenoiseProgress) => void) {
  const [{ openMedia }, { readSound }, { writeFilm }] = await Promise.all([
    import('~/shared/recording/sound/openMedia'),
    import('~/shared/recording/sound/readSound'),
    import('~/modules/create/shortVideos/film/writeFilm'),
  ])
  const input = openMedia(film)
  try {
    const track = await input.getPrimaryAudioTrack()
    if (!track || !(await track.canDecode())) return undefined
    tell({ stage: 'extracting', ratio: 0.1 })
    const sound = await readSound(track, 0, await input.computeDuration([track]))
    tell({ stage: 'processing', ratio: 0.3 })
    const clean = await filtered(sound, mode)
    const { blob, audioLost } = await writeFilm(film, {
      keepsPicture: true,
      changeSound(channels, rate, start) {
        const from = Math.round(start * rate)
        channels.forEach((channel, index) => {
          const whole = clean.getChannelData(Math.min(index, clean.numberOfChannels - 1))
          const part = whole.subarray(Math.max(0, from), Math.max(0, from + channel.length))
          channel.fill(0).set(part, Math.max(0, -from))
        })
      },
      onProgress: (part) => tell({ stage: 'processing', ratio: 0.3 + 0.6 * part }),
    })
    tell({ stage: 'merging', ratio: 0.95 })
    return audioLost ? undefined : blob
  } catch (error) {
    console.warn('[denoise]', error)
    return undefined
  } finally {
    input.dispose()
  }
}

/** A new film of the same picture with cleaner sound. */
export async function cleanFilm(
  film: Blob,
  mode: DenoiseMode,
  tell: (progress: DenoiseProgress) => void,
): Promise<Blob> {
  const clean = await cleanInBrowser(film, mode, tell)
  if (clean) return clean
  const { denoiseVideoBasic, denoiseVideoEnhanced } = await import('./denoiseVideo')
  return (mode === 'ai' ? denoiseVideoEnhanced : denoiseVideoBasic)(film, tell)
}
