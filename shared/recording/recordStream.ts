import { createTimedCache } from '~/packages/core/files/timedCache'

/** Why a recording ended: somebody stopped it, it is as large as it may be, or its sound or picture could not be made any more. */
export type FilmEnd = 'stopped' | 'full' | 'broken'
export type Filming = {
  pause: () => void
  resume: () => void
  stop: () => void
  /** Of a film with face and voice: each can be switched off for a while. */
  showFace?: (isOn: boolean) => void
  hearVoice?: (isOn: boolean) => void
}

export type StreamChoices = {
  /** As many bytes as can be stored where it goes. */
  largest?: number
  /** Puts a piece where it outlives the page, in place of where it lasts as long as that. */
  keep?: (piece: Blob) => Promise<Blob>
  /** In bits a second. Without them sound is as good as speech needs it, and the picture as the browser likes. */
  soundRate?: number
  pictureRate?: number
  /** Told once, with nothing where nothing was recorded. */
  onEnd: (recording: Blob | undefined, why: FilmEnd) => void
}

/** In milliseconds: what is lost at most when the browser itself breaks off. */
const pieceLength = 2000
/** Speech needs no more; browsers would take four times as much. */
const speechRate = 40_000
const disk = createTimedCache<Blob>('zorvex-films', 60_000)

/** The browser keeps on its disk what came out of its database, so that an hour takes no more memory than a minute. */
async function moveToDisk(piece: Blob): Promise<Blob> {
  // Browsers tidy up when buffers grow, not when blobs do: without this the first copies would stay for minutes.
  await piece.arrayBuffer().catch(() => undefined)
  const key = crypto.randomUUID()
  await disk.write(new Map([[key, piece]]))
  const kept = (await disk.read([key])).get(key)
  // The piece lives as long as the page holds it.
  await disk.write(new Map([[key, new Blob()]]))
  return kept?.size === piece.size ? kept : piece
}

/** Records sound, with or without a picture, until somebody ends it. */
export function recordStream(
  stream: MediaStream,
  kinds: string[],
  { largest = Infinity, keep = moveToDisk, soundRate = speechRate, pictureRate, onEnd }: StreamChoices,
): Filming & { end: (why: FilmEnd) => void } {
  let why: FilmEnd = 'stopped'
  const mimeType = kinds.find((kind) => MediaRecorder.isTypeSupported(kind))
  const recorder = new MediaRecorder(stream, {
    mimeType,
    audioBitsPerSecond: soundRate,
    ...(pictureRate && { videoBitsPerSecond: pictureRate }),
  })
  const end = (reason: FilmEnd) => {
    if (recorder.state === 'inactive') return
    why = reason
    recorder.stop()
  }
  const pieces: Promise<Blob>[] = []
  let size = 0
  recorder.addEventListener('dataavailable', ({ data }) => {
    if (data.size > 0) pieces.push(keep(data))
    size += data.size
    if (size > largest) end('full')
  })
  recorder.addEventListener('error', () => (why = 'broken'))
  recorder.addEventListener('stop', () => {
    const type = recorder.mimeType.split(';')[0] || (stream.getVideoTracks().length > 0 ? 'video/webm' : 'audio/webm')
    void Promise.all(pieces).then((kept) => onEnd(kept.length > 0 ? new Blob(kept, { type }) : undefined, why))
  })
  recorder.start(pieceLength)
  // What earlier films left behind.
  void disk.purge()
  return { pause: () => recorder.pause(), resume: () => recorder.resume(), stop: () => end('stopped'), end }
}

const soundKinds = ['audio/webm;codecs=opus', 'audio/mp4', 'audio/webm']

/** Records sound alone. It ends with its track, too, as when a microphone is unplugged. */
export function recordSound(stream: MediaStream, choices: StreamChoices): Filming {
  const recording = recordStream(stream, soundKinds, choices)
  stream.getAudioTracks()[0]?.addEventListener('ended', () => recording.end('broken'))
  return recording
}
