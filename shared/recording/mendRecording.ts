export type MediaFacts = { seconds: number | null; hasSound: boolean; hasPicture: boolean }

/** How long a recording is, and whether anything is heard or seen in it. Nothing where the file cannot be read here. */
export async function readMediaFacts(file: Blob): Promise<MediaFacts | undefined> {
  const { ALL_FORMATS, BlobSource, Input } = await import('mediabunny')
  const input = new Input({ source: new BlobSource(file), formats: ALL_FORMATS })
  try {
    const [sound, picture, seconds] = await Promise.all([
      input.getPrimaryAudioTrack(),
      input.getPrimaryVideoTrack(),
      input.computeDuration().catch(() => null),
    ])
    return { seconds, hasSound: sound !== null, hasPicture: picture !== null }
  } catch {
    return undefined
  } finally {
    input.dispose()
  }
}

const mendedName = (id: string) => `recording-${id}.webm`

/**
 * Browsers write recordings without their length and without a table of places, so that nobody can jump in them. This writes both,
 * piece by piece on the disk, under the id of the recording. Where that fails the recording stays as it is.
 */
export async function mendRecording(id: string, recording: Blob): Promise<Blob> {
  if (!recording.type.includes('webm')) return recording
  try {
    const { BlobSource, Conversion, Input, Output, StreamTarget, WEBM, WebMOutputFormat } = await import('mediabunny')
    const folder = await navigator.storage.getDirectory()
    const file = await folder.getFileHandle(mendedName(id), { create: true })
    const target = new StreamTarget(await file.createWritable())
    const input = new Input({ source: new BlobSource(recording), formats: [WEBM] })
    const output = new Output({ format: new WebMOutputFormat(), target })
    const conversion = await Conversion.init({ input, output, showWarnings: false })
    if (!conversion.isValid || conversion.discardedTracks.length > 0) return recording
    await conversion.execute()
    return new Blob([await file.getFile()], { type: recording.type })
  } catch (error) {
    console.warn('[recording] not mended:', error)
    return recording
  }
}

/** Takes the mended copy off the disk, once it is stored elsewhere. */
export async function removeMended(id: string): Promise<void> {
  const folder = await navigator.storage.getDirectory()
  await folder.removeEntry(mendedName(id))
}
