import {
  AudioSample,
  AudioSampleSource,
  CanvasSource,
  Mp4OutputFormat,
  Output,
  StreamTarget,
  type StreamTargetChunk,
  WebMOutputFormat,
} from 'mediabunny'
import { lengthOf } from '~/modules/videos/model/film'
import type { RenderEngine } from '~/modules/videos/rendering/RenderEngine'
import { audioBufferToChunks } from '~/modules/videos/services/audioBufferToChunks'
import { mixRate, type SoundMixer } from '~/modules/videos/sound/SoundMixer'
import { wavHeader, wavHeaderSize, wavSamples } from '~/shared/recording/sound/wav'
import { findH264Codec, findVpCodec, probeEncoderSupport } from '~/modules/videos/services/encoders'
import type { ExportOrder } from './exportMessages'

/** The file on the browser's private disk space. */
export type DiskFile = {
  write: (data: Uint8Array<ArrayBuffer>, options: { at: number }) => number
  flush: () => void
  close: () => void
}
type Tell = (part: number) => void

/** Sound is decoded and mixed in pieces, so that a long film needs no more memory than a short one. */
const piece = 10_000

export async function writeSound({ film }: ExportOrder, mixer: SoundMixer, file: DiskFile, tell: Tell): Promise<void> {
  const length = lengthOf(film)
  let frames = 0
  for (let from = 0; from < length; from += piece) {
    // oxlint-disable-next-line no-await-in-loop -- piece after piece
    const sound = await mixer.mix(from, Math.min(length, from + piece))
    file.write(wavSamples(sound), { at: wavHeaderSize + frames * 4 })
    frames += sound.length
    tell(Math.min(1, (from + piece) / length))
  }
  file.write(wavHeader(frames, 2, mixRate), { at: 0 })
}

async function addSound(source: AudioSampleSource, mixer: SoundMixer, from: number, to: number): Promise<void> {
  for (const { timestamp, ...chunk } of audioBufferToChunks(await mixer.mix(from, to))) {
    const sample = new AudioSample({ ...chunk, timestamp: from / 1000 + timestamp / 1_000_000 })
    // The encoder says when it can take more.
    // oxlint-disable-next-line no-await-in-loop
    await source.add(sample)
    sample.close()
  }
}

/** Writes picture and sound together, piece after piece. */
export async function writeFilm(
  { film, format, encoding }: ExportOrder,
  engine: RenderEngine,
  mixer: SoundMixer,
  file: DiskFile,
  tell: Tell,
): Promise<void> {
  const { width, height, videoBitrate, audioBitrate } = encoding
  const isMp4 = format === 'mp4'
  const [codec, able] = await Promise.all([
    isMp4 ? findH264Codec(width, height) : findVpCodec(width, height),
    probeEncoderSupport(),
  ])
  if (!codec) throw new Error('This browser can’t write films of this size')
  const target = new StreamTarget(
    new WritableStream<StreamTargetChunk>({ write: ({ data, position }) => void file.write(data, { at: position }) }),
    { chunked: true, chunkSize: 4 * 1024 * 1024 },
  )
  const output = new Output({
    format: isMp4 ? new Mp4OutputFormat({ fastStart: false }) : new WebMOutputFormat(),
    target,
  })
  const picture = new CanvasSource(engine.canvas, {
    codec: isMp4 ? 'avc' : codec === 'vp8' ? 'vp8' : 'vp9',
    fullCodecString: codec,
    bitrate: videoBitrate,
    keyFrameInterval: 2,
    // Any other one may leave out frames.
    latencyMode: 'quality',
  })
  output.addVideoTrack(picture, { frameRate: film.frameRate })
  const audioCodec = isMp4 && able.aac ? 'aac' : able.opus ? 'opus' : undefined
  const sound =
    mixer.isSilent || !audioCodec ? undefined : new AudioSampleSource({ codec: audioCodec, bitrate: audioBitrate })
  if (!sound && !mixer.isSilent) throw new Error('This browser can’t write sound')
  if (sound) output.addAudioTrack(sound)
  await output.start()

  const length = lengthOf(film)
  const frames = Math.max(1, Math.round((length / 1000) * film.frameRate))
  let frame = 0
  for (let from = 0; from < length; from += piece) {
    const to = Math.min(length, from + piece)
    // oxlint-disable-next-line no-await-in-loop -- piece after piece
    if (sound) await addSound(sound, mixer, from, to)
    for (; frame < frames && (frame * 1000) / film.frameRate < to; frame++) {
      // Each frame needs the one before, and the encoder says when it can take more.
      // oxlint-disable-next-line no-await-in-loop
      await engine.renderFrame((frame * 1000) / film.frameRate)
      // oxlint-disable-next-line no-await-in-loop
      await picture.add(frame / film.frameRate, 1 / film.frameRate)
      if (frame % 10 === 0) tell(frame / frames)
    }
  }
  await output.finalize()
}
