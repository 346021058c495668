import { megabyte } from '~/packages/core/files/megabyte'
/** In MB: what a browser can hold while it writes a film anew. */
const largest = 500

/** A recording as an MP4, which every program plays. `onProgress` hears whole percentages. */
export async function convertWebmToMp4(film: Blob, onProgress?: (percent: number) => void): Promise<Blob> {
  const size = Math.ceil(film.size / megabyte)
  if (size > largest)
    throw new Error(
      `Video too large for client-side conversion (${size}MB). Maximum is ${largest}MB. Try reducing duration or quality.`,
    )
  const { BlobSource, BufferTarget, Conversion, Input, MATROSKA, Mp4OutputFormat, Output, WEBM } =
    await import('mediabunny')
  const target = new BufferTarget()
  const conversion = await Conversion.init({
    input: new Input({ source: new BlobSource(film), formats: [WEBM, MATROSKA] }),
    output: new Output({ format: new Mp4OutputFormat(), target }),
    video: { codec: 'avc' },
    showWarnings: false,
  })
  // A browser that can't write the picture would leave the sound alone.
  if (!conversion.isValid || conversion.discardedTracks.length > 0) throw new Error('This browser can’t write MP4')
  conversion.onProgress = (part) => onProgress?.(Math.round(part * 100))
  await conversion.execute()
  if (!target.buffer) throw new Error('The film could not be converted')
  return new Blob([target.buffer], { type: 'video/mp4' })
}
