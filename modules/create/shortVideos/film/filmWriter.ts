import {
  ALL_FORMATS,
  AudioSample,
  BlobSource,
  BufferTarget,
  canEncodeAudio,
  canEncodeVideo,
  Conversion,
  type ConversionAudioOptions,
  type ConversionVideoOptions,
  Input,
  type InputVideoTrack,
  Mp4OutputFormat,
  Output,
  type VideoSample,
  WebMOutputFormat,
} from 'mediabunny'
import { isCutOut, leftOfPiece, timeAfterCuts, type TimeRange } from './cuts'

export type FilmChanges = {
  /** In seconds. */
  trim?: TimeRange
  /** What is left out in between. */
  cuts?: TimeRange[]
  /** Carries the picture over as it is, in a file of its own kind. */
  keepsPicture?: boolean
  /** Cuts the sides off what is wider than a phone held upright. */
  isUpright?: boolean
  /** `lines` count the shorter side, as "1080 p" does. */
  picture?: { lines: number; bitrate: number }
  soundRate?: number
  /** Draws a frame anew. The canvas may be the same for all. */
  drawFrame?: (frame: VideoSample) => Promise<OffscreenCanvas>
  /** Changes a piece of the sound in its place; `start` is in seconds. */
  changeSound?: (channels: Float32Array[], rate: number, start: number) => void
  /** For whoever can't have an MP4 with its sound. */
  isWebm?: boolean
  /** From 0 to 1. */
  onProgress?: (part: number) => void
  signal?: AbortSignal
}
export type WrittenFilm = { blob: Blob; audioLost: boolean }

const shape = 9 / 16
const even = (length: number) => 2 * Math.round(length / 2)

/** Bits for each pixel of each frame, where one is drawn anew. */
const bitsPerPixel = 0.12
const usualRate = 30

async function pictureChanges(track: InputVideoTrack, { isUpright, picture, cuts, drawFrame }: FilmChanges) {
  const [fullWidth, height] = [await track.getDisplayWidth(), await track.getDisplayHeight()]
  const width = isUpright && fullWidth / height > shape * 1.02 ? even(height * shape) : fullWidth
  const changes: ConversionVideoOptions = {}
  if (width < fullWidth) changes.crop = { left: Math.round((fullWidth - width) / 2), top: 0, width, height }
  if (picture) {
    const scale = Math.min(1, picture.lines / Math.min(width, height))
    Object.assign(changes, { width: even(width * scale), height: even(height * scale), fit: 'fill' })
    changes.bitrate = picture.bitrate
  }
  if (cuts) {
    changes.process = (frame) => {
      if (isCutOut(cuts, frame.timestamp)) return null
      frame.setTimestamp(timeAfterCuts(cuts, frame.timestamp))
      return frame
    }
    changes.forceTranscode = true
  }
  if (cuts || drawFrame) changes.bitrate ??= Math.round(width * height * usualRate * bitsPerPixel)
  if (drawFrame) {
    const [processedWidth, processedHeight] = [even(width), even(height)]
    Object.assign(changes, { width: processedWidth, height: processedHeight, fit: 'fill', process: drawFrame })
    Object.assign(changes, {
      processedWidth,
      processedHeight,
      allowTransformationMetadata: false,
      forceTranscode: true,
    })
  }
  return changes
}

/** Hands a piece of sound over as numbers, and makes a piece of what comes of it. */
function soundChanges(changeSound: NonNullable<FilmChanges['changeSound']>): ConversionAudioOptions {
  const process = (piece: AudioSample) => {
    const { numberOfChannels, numberOfFrames, sampleRate, timestamp } = piece
    const data = new Float32Array(numberOfChannels * numberOfFrames)
    const channels = Array.from({ length: numberOfChannels }, (_, planeIndex) => {
      const channel = data.subarray(planeIndex * numberOfFrames, (planeIndex + 1) * numberOfFrames)
      piece.copyTo(channel, { planeIndex, format: 'f32-planar' })
      return channel
    })
    changeSound(channels, sampleRate, timestamp)
    return new AudioSample({ data, format: 'f32-planar', numberOfChannels, sampleRate, timestamp })
  }
  return { process, forceTranscode: true }
}

const cutSound = (cuts: TimeRange[]): ConversionAudioOptions => ({
  process: (piece) =>
    leftOfPiece(cuts, piece).map(({ from, to, time }) => {
      const part = piece.trim(from, to)
      part.setTimestamp(time)
      return part
    }),
  forceTranscode: true,
})

/** MP4 wherever the browser can write it, as all networks take it. */
async function formatFor(
  input: Input,
  { drawFrame, cuts, keepsPicture, isWebm }: FilmChanges,
): Promise<{ format: Mp4OutputFormat | WebMOutputFormat; isMp4: boolean }> {
  if (isWebm) return { format: new WebMOutputFormat(), isMp4: false }
  const codec = await (await input.getPrimaryVideoTrack())?.getCodec()
  const isCopied = !drawFrame && !cuts
  const isMp4 = keepsPicture
    ? codec === 'avc' || codec === 'hevc'
    : (codec === 'avc' && isCopied) || (await canEncodeVideo('avc'))
  return { format: isMp4 ? new Mp4OutputFormat() : new WebMOutputFormat(), isMp4 }
}

/** Whether several players show a film without its sound: an MP4 that was written where the browser has no AAC. */
export async function hasUnusualSound(film: Blob): Promise<boolean> {
  if (!film.type.startsWith('video/mp4')) return false
  const input = new Input({ source: new BlobSource(film), formats: ALL_FORMATS })
  try {
    const codec = await (await input.getPrimaryAudioTrack())?.getCodec()
    return codec !== undefined && codec !== null && codec !== 'aac' && codec !== 'mp3'
  } finally {
    input.dispose()
  }
}

/** Writes a film anew, with its length and a table of places. What nothing changes is copied as it is, within a moment. */
export async function rewriteFilm(film: Blob, changes: FilmChanges): Promise<WrittenFilm> {
  const { trim, cuts, soundRate, changeSound, onProgress, signal } = changes
  const input = new Input({ source: new BlobSource(film), formats: ALL_FORMATS })
  try {
    const { format, isMp4 } = await formatFor(input, changes)
    const target = new BufferTarget()
    // Networks refuse other sounds in an MP4. Where the browser writes none of this kind, the sound stays as it is: asked for
    // another size, it would come uncompressed, which players refuse.
    const codec = isMp4 ? 'aac' : 'opus'
    const hasEncoder = await canEncodeAudio(codec)
    // What is changed has to be written anew in any case.
    const written: ConversionAudioOptions = hasEncoder
      ? { codec, bitrate: soundRate }
      : changeSound || cuts
        ? { codec: 'opus' }
        : {}
    const conversion = await Conversion.init({
      input,
      output: new Output({ format, target }),
      tracks: 'primary',
      trim,
      video: async (track) => ({
        ...(isMp4 && !changes.keepsPicture && { codec: 'avc' }),
        ...(await pictureChanges(track, changes)),
      }),
      audio: { ...written, ...(changeSound ? soundChanges(changeSound) : cuts && cutSound(cuts)) },
      showWarnings: false,
    })
    const lost = conversion.discardedTracks.map(({ track }) => track.type)
    if (!conversion.isValid || lost.includes('video')) throw new Error('This browser can’t write the film anew')
    conversion.onProgress = (part) => onProgress?.(part)
    const cancel = () => void conversion.cancel()
    signal?.addEventListener('abort', cancel)
    await conversion.execute().finally(() => signal?.removeEventListener('abort', cancel))
    if (!target.buffer) throw new Error('The film could not be written')
    const type = isMp4 ? 'video/mp4' : 'video/webm'
    return { blob: new Blob([target.buffer], { type }), audioLost: lost.includes('audio') }
  } finally {
    input.dispose()
  }
}
