/*
 * Works inside a worker: an incoming order joins a queue, its file is opened and read for pictures
 * or loudness, and one message goes back with the order's `id`. That `id` is how the sender
 * matches answers, which may come in another order than the requests. A failed read is answered
 * too, with `problem` in place of `looks`.
 */
import { AudioSampleSink, CanvasSink, EncodedPacketSink, type InputAudioTrack, type InputVideoTrack } from 'mediabunny'
import { openMedia } from '~/shared/recording/sound/openMedia'

export type FilmFrame = { time: number; picture: Blob }
/** How loud a file is, 0 to 255, so many times a second. */
export type Wave = {
  perSecond: number
  peaks: Uint8Array
  /** What 255 stands for, 1 being as loud as a file can be. */
  loudest: number
}
export type MediaLooks = { frames: FilmFrame[]; wave: Wave | null }
export type LooksOrder = { id: number; what: keyof MediaLooks; source: Blob | string }
export type LooksAnswer = { id: number; looks?: MediaLooks[keyof MediaLooks]; problem?: string }

const frameHeight = 80
const mostFrames = 120
const wavesPerSecond = 20

/** Pictures at key frames, which cost the least: some two a second at most. */
async function readFrames(track: InputVideoTrack): Promise<FilmFrame[]> {
  const packets = new EncodedPacketSink(track)
  const times: number[] = []
  // Only times are needed here, so the packets' data is not loaded.
  const options = { metadataOnly: true }
  for (
    let packet = await packets.getFirstPacket(options);
    packet;
    packet = await packets.getNextKeyPacket(packet, options)
  )
    times.push(packet.timestamp)
  // Rounding up keeps the count within the limit: 300 key frames give a step of 3 and 100
  // pictures, 121 give 2 and 61.
  const step = Math.max(1, Math.ceil(times.length / mostFrames))
  const wanted = times.filter((time, index) => index % step === 0 && time >= 0)
  const frames: FilmFrame[] = []
  // With a pool of one, the same canvas is drawn on again, so each picture must become a blob
  // before the loop goes on.
  const sink = new CanvasSink(track, { height: frameHeight, poolSize: 1 })
  for await (const drawn of sink.canvasesAtTimestamps(wanted)) {
    if (!drawn || !(drawn.canvas instanceof OffscreenCanvas)) continue
    const picture = await drawn.canvas.convertToBlob({ type: 'image/jpeg', quality: 0.7 })
    frames.push({ time: drawn.timestamp * 1000, picture })
  }
  return frames
}

async function readWave(track: InputAudioTrack): Promise<Wave> {
  const peaks: number[] = []
  for await (const sample of new AudioSampleSink(track).samples()) {
    // Four bytes a value; only the first channel is read.
    const values = new Float32Array(sample.allocationSize({ planeIndex: 0, format: 'f32-planar' }) / 4)
    sample.copyTo(values, { planeIndex: 0, format: 'f32-planar' })
    // Position counted in peaks: a sample at 1.5 seconds starts at 30. At 48,000 Hz, 2,400 values
    // share one peak.
    const first = sample.timestamp * wavesPerSecond
    const perValue = wavesPerSecond / sample.sampleRate
    // Looks at every fourth value only, to save work.
    for (let index = 0; index < values.length; index += 4) {
      const at = Math.max(0, Math.floor(first + index * perValue))
      peaks[at] = Math.max(peaks[at] ?? 0, Math.abs(values[index] ?? 0))
    }
    sample.close()
  }
  // Quiet sounds are seen, too.
  const loudest = Math.max(
    0.05,
    peaks.reduce((most, peak) => Math.max(most, peak ?? 0), 0),
  )
  // Stretches without sound leave holes in `peaks`, which the default turns into 0. A file no
  // louder than 0.02 is divided by 0.05 and reaches 102, not 255.
  return { perSecond: wavesPerSecond, loudest, peaks: Uint8Array.from(peaks, (peak = 0) => (peak / loudest) * 255) }
}

async function readLooks({ what, source }: LooksOrder): Promise<LooksAnswer['looks']> {
  const input = openMedia(source)
  if (what === 'wave') {
    const track = await input.getPrimaryAudioTrack()
    return track ? readWave(track) : null
  }
  const track = await input.getPrimaryVideoTrack()
  // An empty list counts as an answer that can be kept, whereas null for a missing sound means
  // nothing was found.
  return track ? readFrames(track) : []
}

const waiting: LooksOrder[] = []
let isBusy = false

/** One after the other, as the film itself needs the decoders; pictures first. */
async function next(): Promise<void> {
  // Without a picture order this is -1, and the oldest order is taken.
  const picture = waiting.findIndex(({ what }) => what === 'frames')
  const [order] = isBusy ? [] : waiting.splice(Math.max(0, picture), 1)
  if (!order) return
  // Set before the first await, so a message arriving meanwhile only queues.
  isBusy = true
  const { id } = order
  const answer: LooksAnswer = await readLooks(order).then(
    (looks) => ({ id, looks }),
    (error: unknown) => ({ id, problem: String(error) }),
  )
  self.postMessage(answer)
  isBusy = false
  void next()
}

self.addEventListener('message', ({ data }: MessageEvent<LooksOrder>) => {
  waiting.push(data)
  void next()
})
