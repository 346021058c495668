import type { ConversionVideoOptions, Input, InputVideoTrack, Mp4OutputFormat, WebMOutputFormat } from 'mediabunny'

export type FilmChanges = {
  /** In seconds. */
  trim?: { start: number; end: number }
  /** Cuts the sides off what is wider than a phone held upright. */
  isUpright?: boolean
  /** `lines` count the shorter side, as "1080 p" does. */
  picture?: { lines: number; bitrate: number }
  soundRate?: number
  /** From 0 to 1. */
  onProgress?: (part: number) => void
  signal?: AbortSignal
}
export type WrittenFilm = { blob: Blob; audioLost: boolean }

const shape = 9 / 16
const even = (length: number) => 2 * Math.round(length / 2)

async function pictureChanges(track: InputVideoTrack, { isUpright, picture }: FilmChanges) {
  const [fullWidth, height] = [await track.getDisplayWidth(), await track.getDisplayHeight()]
  const width = isUpright && fullWidth / height > shape * 1.02 ? even(height * shape) : fullWidth
  const changes: ConversionVideoOptions = {}
  if (width < fullWidth) changes.crop = { left: Math.round((fullWidth - width) / 2), top: 0, width, height }
  if (picture) {
    const scale = Math.min(1, picture.lines / Math.min(width, height))
    Object.assign(changes, { width: even(width * scale), height: even(height * scale), fit: 'fill' })
    changes.bitrate = picture.bitrate
  }
  return changes
}

/** MP4 wherever the browser can write it, as all networks take it. */
async function formatFor(input: Input): Promise<{ format: Mp4OutputFormat | WebMOutputFormat; isMp4: boolean }> {
  const { canEncodeVideo, Mp4OutputFormat, WebMOutputFormat } = await import('mediabunny')
  const codec = await (await input.getPrimaryVideoTrack())?.getCodec()
  const isMp4 = codec === 'avc' || (await canEncodeVideo('avc'))
  return { format: isMp4 ? new Mp4OutputFormat() : new WebMOutputFormat(), isMp4 }
}

/** Writes a film anew, with its length and a table of places. What nothing changes is copied as it is, within a moment. */
export async function writeFilm(film: Blob, changes: FilmChanges = {}): Promise<WrittenFilm> {
  const { ALL_FORMATS, BlobSource, BufferTarget, canEncodeAudio, Conversion, Input, Output } =
    await import('mediabunny')
  const { trim, soundRate, onProgress, signal } = changes
  const input = new Input({ source: new BlobSource(film), formats: ALL_FORMATS })
  try {
    const { format, isMp4 } = await formatFor(input)
    const target = new BufferTarget()
    // Networks refuse other sounds in an MP4. Where the browser writes none of this kind, the sound stays as it is: asked for
    // another size, it would come uncompressed, which players refuse.
    const codec = isMp4 ? 'aac' : 'opus'
    const hasEncoder = await canEncodeAudio(codec)
    const conversion = await Conversion.init({
      input,
      output: new Output({ format, target }),
      tracks: 'primary',
      trim,
      video: async (track) => ({ ...(isMp4 && { codec: 'avc' }), ...(await pictureChanges(track, changes)) }),
      audio: hasEncoder ? { codec, bitrate: soundRate } : {},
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
