import { createTimedCache } from '~/packages/core/files/timedCache'
import { createCompositeVideoTrack } from './compositeVideo'

/** Why a film ended: somebody stopped it, it is as large as it may be, or its picture could not be made any more. */
export type FilmEnd = 'stopped' | 'full' | 'broken'
export type Filming = { pause: () => void; resume: () => void; stop: () => void }

type Choices = {
  camera?: MediaStream
  microphone?: MediaStream
  /** As many bytes as can be stored where the film goes. */
  largest?: number
  /** Told once, with nothing where nothing was filmed. */
  onEnd: (film: Blob | undefined, why: FilmEnd) => void
}

/** The usual VP8 takes several times the work for a screen, and drops frames where VP9 keeps them all. */
const kinds = ['video/webm;codecs=vp9,opus', 'video/webm']

/** In milliseconds: what is lost at most when the browser itself breaks off. */
const pieceLength = 2000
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

/** Films the screen that the person chooses, with their face and voice. Nothing when they would rather not. */
export async function startFilming(choices: Choices): Promise<Filming | undefined> {
  const screen = await navigator.mediaDevices
    .getDisplayMedia({ video: { width: { max: 1920 }, height: { max: 1080 }, frameRate: { max: 30 } } })
    .catch((error: unknown) => {
      // The operating system may forbid it, too, without a word to the person.
      const isOwnChoice =
        error instanceof DOMException && error.name === 'NotAllowedError' && !/system/i.test(error.message)
      if (isOwnChoice) return undefined
      throw error
    })
  const screenTrack = screen?.getVideoTracks()[0]
  if (!screenTrack) return undefined
  try {
    return filmTrack(screenTrack, choices)
  } catch (error) {
    // The browser would go on showing the screen to a page that cannot film it.
    screenTrack.stop()
    throw error
  }
}

function filmTrack(
  screenTrack: MediaStreamVideoTrack,
  { camera, microphone, largest = Infinity, onEnd }: Choices,
): Filming {
  let why: FilmEnd = 'stopped'
  const end = (reason: FilmEnd) => {
    if (recorder.state === 'inactive') return
    why = reason
    recorder.stop()
  }
  const face = camera?.getVideoTracks()[0]
  const { width = 1920, height = 1080 } = screenTrack.getSettings()
  const picture = face ? createCompositeVideoTrack(screenTrack, face, width, height, () => end('broken')) : screenTrack
  const mimeType = kinds.find((kind) => MediaRecorder.isTypeSupported(kind))
  const recorder = new MediaRecorder(new MediaStream([picture, ...(microphone?.getAudioTracks() ?? [])]), { mimeType })
  const pieces: Promise<Blob>[] = []
  let size = 0
  recorder.addEventListener('dataavailable', ({ data }) => {
    if (data.size > 0) pieces.push(moveToDisk(data))
    size += data.size
    if (size > largest) end('full')
  })
  recorder.addEventListener('error', () => (why = 'broken'))
  recorder.addEventListener('stop', () => {
    for (const track of [screenTrack, picture]) track.stop()
    const type = recorder.mimeType.split(';')[0] || 'video/webm'
    void Promise.all(pieces).then((kept) => onEnd(kept.length > 0 ? new Blob(kept, { type }) : undefined, why))
  })
  // The browser has a button of its own that ends it.
  screenTrack.addEventListener('ended', () => end('stopped'))
  recorder.start(pieceLength)
  // What earlier films left behind.
  void disk.purge()
  return { pause: () => recorder.pause(), resume: () => recorder.resume(), stop: () => end('stopped') }
}
