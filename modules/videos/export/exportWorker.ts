import type { Input } from 'mediabunny'
import { clipsOf, hasSound, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import type { DrawnWords } from '~/modules/videos/rendering/drawWords'
import { sourcesOf } from '~/modules/videos/rendering/mediaSources'
import { type AskForWords, RenderEngine } from '~/modules/videos/rendering/RenderEngine'
import { openMedia } from '~/shared/recording/sound/openMedia'
import { SoundMixer } from '~/modules/videos/sound/SoundMixer'
import { exportFolder, type ExportOrder, type FromWorker, type ToWorker } from './exportMessages'
import { type DiskFile, writeFilm, writeSound } from './writeFilm'

type SyncFile = FileSystemFileHandle & { createSyncAccessHandle: () => Promise<DiskFile> }

const tell = (message: FromWorker) => self.postMessage(message)

const asked = new Map<string, (words: DrawnWords) => void>()
const askForWords: AskForWords = (clip, density) =>
  new Promise((resolve) => {
    const id = crypto.randomUUID()
    asked.set(id, resolve)
    tell({ kind: 'words', id, clip, density })
  })

/** Opens the files of sounds, and takes what was opened for the picture. */
function createInputs(order: ExportOrder, engine: RenderEngine) {
  const sources = sourcesOf(order.media)
  const opened = new Map<string, Input>()
  return (clip: VideoClip): Input => {
    const { key, source } = sources.of(clip)
    const known = engine.mediaCache.videos.get(clip.id)?.input ?? opened.get(key) ?? openMedia(source, sources.headers)
    opened.set(key, known)
    return known
  }
}

type Prepared = { order: ExportOrder; engine: RenderEngine; mixer: SoundMixer }
let prepared: Prepared | undefined

/** Opens all files of the film, and names the clips whose files can't be read. */
async function prepare(order: ExportOrder): Promise<string[]> {
  const { film, format, encoding, gains } = order
  const engine = new RenderEngine(film, sourcesOf(order.media), askForWords, encoding)
  if (format !== 'wav') await engine.preloadMedia(new AbortController().signal, () => undefined)
  const inputOf = createInputs(order, engine)
  const canHear = new Map<string, Promise<boolean>>()
  const isHeard = (clip: VideoClip) => {
    const key = clip.storageKey ?? clip.src ?? ''
    const known =
      canHear.get(key) ??
      inputOf(clip)
        .getPrimaryAudioTrack()
        // A film may be silent, a sound is nothing without one.
        .then(async (track) => (track ? track.canDecode() : clip.type !== 'audio'))
        .catch(() => false)
    canHear.set(key, known)
    return known
  }
  const { videos, images } = engine.mediaCache
  const isReadable = async (clip: VideoClip): Promise<boolean> => {
    const kind = mediaKindOf(clip)
    if (kind === 'audio' || (format === 'wav' && kind === 'video')) return isHeard(clip)
    if (format === 'wav') return true
    return kind === 'video' ? videos.has(clip.id) : kind !== 'image' || images.has(clip.id)
  }
  const clips = clipsOf(film).filter((clip) => hasSound(clip) || mediaKindOf(clip) === 'image')
  const readable = await Promise.all(clips.map(isReadable))
  const unreadable = new Set(clips.filter((_, index) => !readable[index]).map(({ id }) => id))
  const heard = film.tracks.map((track) => ({ ...track, clips: track.clips.filter(({ id }) => !unreadable.has(id)) }))
  prepared = { order, engine, mixer: new SoundMixer({ ...film, tracks: heard }, inputOf, gains) }
  return [...unreadable]
}

async function write({ order, engine, mixer }: Prepared): Promise<void> {
  const root = await navigator.storage.getDirectory()
  const folder = await root.getDirectoryHandle(exportFolder, { create: true })
  const handle = await folder.getFileHandle(order.fileName, { create: true })
  const file = await (handle as SyncFile).createSyncAccessHandle()
  const progress = (part: number) => tell({ kind: 'progress', part })
  try {
    if (order.format === 'wav') await writeSound(order, mixer, file, progress)
    else await writeFilm(order, engine, mixer, file, progress)
    file.flush()
  } finally {
    file.close()
    engine.dispose()
  }
}

const fail = (error: unknown) => {
  console.warn('[videos] The film could not be written:', error)
  tell({ kind: 'failed', problem: error instanceof Error ? error.message : String(error) })
}

self.addEventListener('message', ({ data }: MessageEvent<ToWorker>) => {
  if (data.kind === 'prepare') prepare(data.order).then((unreadable) => tell({ kind: 'prepared', unreadable }), fail)
  else if (data.kind === 'begin') {
    if (prepared) write(prepared).then(() => tell({ kind: 'done' }), fail)
  } else {
    asked.get(data.id)?.(data.words)
    asked.delete(data.id)
  }
})
