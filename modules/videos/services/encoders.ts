export type EncoderCapabilities = {
  supported: boolean
  videoEncoder: boolean
  audioEncoder: boolean
  h264: boolean
  vp9: boolean
  av1: boolean
  aac: boolean
  opus: boolean
  hardwareAcceleration: boolean
  recommendedCodec: 'h264' | 'vp9' | 'av1' | null
}

const tag = '[WebCodecs]'
const preferences = ['prefer-hardware', 'prefer-software', 'no-preference'] as const
const vpCodecs = ['vp09.00.51.08', 'vp09.00.40.08', 'vp09.00.31.08', 'vp8']
const sound = { sampleRate: 48_000, numberOfChannels: 2, bitrate: 128_000 }

/** Levels above 1080p stand last: without one of them no large film is taken. */
function h264Codecs(width: number, height: number): string[] {
  if (width > 1920 || height > 1080) return ['avc1.640028', 'avc1.64001F', 'avc1.4D401F', 'avc1.42E01F', 'avc1.640033']
  if (width > 1280 || height > 720) return ['avc1.640028', 'avc1.4D4028', 'avc1.42E028']
  return ['avc1.42E01F', 'avc1.4D401F', 'avc1.64001F']
}

const configOf = (
  codec: string,
  width: number,
  height: number,
  bitrate: number,
  hardwareAcceleration: HardwareAcceleration,
): VideoEncoderConfig => ({
  codec,
  width,
  height,
  bitrate,
  framerate: 30,
  hardwareAcceleration,
  latencyMode: 'quality',
  bitrateMode: 'variable',
})

/** The first that the browser takes. Some throw at what they don't know. */
async function findCodec(
  codecs: string[],
  width: number,
  height: number,
  bitrate: number,
  words: { kind: string; found: string; failed: string; none: string },
): Promise<string | null> {
  if (typeof VideoEncoder === 'undefined') return null
  console.debug(`${tag} Finding working ${words.kind} codec...`)
  for (const codec of codecs)
    for (const preference of preferences) {
      try {
        // oxlint-disable-next-line no-await-in-loop -- the first one is taken
        const { supported } = await VideoEncoder.isConfigSupported(configOf(codec, width, height, bitrate, preference))
        if (!supported) continue
        console.debug(`${tag} Found working ${words.found}: ${codec} (${preference})`)
        return codec
      } catch (error) {
        console.debug(`${tag} ${words.failed} ${codec} (${preference}) check failed:`, error)
      }
    }
  console.debug(`${tag} No working ${words.none} codec found`)
  return null
}

export const findH264Codec = (width: number, height: number): Promise<string | null> =>
  findCodec(h264Codecs(width, height), width, height, 6_000_000, {
    kind: 'H.264',
    found: 'H.264 codec',
    failed: 'H.264 codec',
    none: 'H.264',
  })

export const findVpCodec = (width: number, height: number): Promise<string | null> =>
  findCodec(vpCodecs, width, height, 3_000_000, {
    kind: 'VP9/VP8',
    found: 'codec',
    failed: 'Codec',
    none: 'VP9/VP8',
  })

const works = (ask: () => Promise<{ supported?: boolean }>): Promise<boolean> =>
  Promise.resolve()
    .then(ask)
    .then(
      ({ supported = false }) => supported,
      () => false,
    )

/** What this browser can write. */
export async function probeEncoderSupport(): Promise<EncoderCapabilities> {
  const none = { h264: false, vp9: false, av1: false, aac: false, opus: false, hardwareAcceleration: false }
  if (typeof VideoEncoder === 'undefined')
    return { supported: false, videoEncoder: false, audioEncoder: false, ...none, recommendedCodec: null }
  const audioEncoder = typeof AudioEncoder !== 'undefined'
  const video = (codec: string, preference: HardwareAcceleration = 'no-preference') =>
    works(() => VideoEncoder.isConfigSupported(configOf(codec, 1280, 720, 3_000_000, preference)))
  const audio = (codec: string) => works(() => AudioEncoder.isConfigSupported({ codec, ...sound }))
  const [h264, vp9, av1, aac, opus, hardwareAcceleration] = await Promise.all([
    video('avc1.42E01F'),
    video('vp09.00.31.08'),
    video('av01.0.05M.08'),
    audio('mp4a.40.2'),
    audio('opus'),
    video('avc1.42E01F', 'prefer-hardware'),
  ])
  const recommendedCodec = h264 ? 'h264' : vp9 ? 'vp9' : av1 ? 'av1' : null
  return {
    supported: true,
    videoEncoder: true,
    audioEncoder,
    h264,
    vp9,
    av1,
    aac,
    opus,
    hardwareAcceleration,
    recommendedCodec,
  }
}
