import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { clipsOf, type VideoClip, type VideoProject } from '~/modules/videos/model/film'
import { emptyPlaces, fillFilm } from '~/modules/videos/placeholders/fillFilm'
import { sampleTexts } from '~/modules/videos/placeholders/sampleTexts'
import { drawWords } from '~/modules/videos/rendering/drawWords'
import { loadFontOfWords } from '~/modules/videos/rendering/loadFontOfWords'
import { duckingGains } from '~/modules/videos/sound/duckingGains'
import type { FilledPlaces } from '~/shared/brand/filledPlaces'
import type { WorkspaceFont } from '~/shared/fonts/fontLoading'
import { encodingOf, type ExportChoice } from './exportChoice'
import { eraseLeftFiles, holdFile } from './exportFiles'
import type { FromWorker, ToWorker } from './exportMessages'
import { movingGifs } from './movingGifs'

export const typeOfFormat = { mp4: 'video/mp4', webm: 'video/webm', wav: 'audio/wav' }

export type FilmExport = {
  /** Clips whose files can't be read. */
  unreadable: VideoClip[]
  /** The names of places without a value, which stay empty in the file. */
  empty: string[]
  /** Texts that still say what belongs in their place. */
  samples: string[]
  /** The names of clips that move in the editor, and stand still in the file. */
  still: string[]
  /** Writes the film as it was when this began, without them. */
  write: (tell: (part: number) => void) => Promise<File>
  /** Ends it wherever it is, and leaves nothing on the disk. `after` gives a browser time to read the file. */
  drop: (after?: number) => Promise<void>
}

async function wordsFor(
  { clip, density, id }: Extract<FromWorker, { kind: 'words' }>,
  { resolution }: VideoProject,
  fonts: WorkspaceFont[],
): Promise<ToWorker> {
  await loadFontOfWords(clip, fonts)
  return { kind: 'words', id, words: drawWords(clip, resolution, density) }
}

type Source = { files: Pick<MediaFiles, 'sourceOf'>; fonts: WorkspaceFont[]; places: FilledPlaces }

/** Opens all that a film shows, in a worker that can write it to a file. */
export async function prepareExport(
  written: VideoProject,
  choice: ExportChoice,
  { files, fonts, places }: Source,
): Promise<FilmExport> {
  const film = fillFilm(written, places, '')
  const isSeen = choice.format !== 'wav'
  const empty = isSeen ? emptyPlaces(written, places) : []
  const samples = isSeen ? sampleTexts(film) : []
  const { mediaOf } = await import('./filmMedia')
  void eraseLeftFiles().catch(() => undefined)
  const [media, gains] = await Promise.all([mediaOf(film, files), duckingGains(film, files)])
  const still = isSeen ? await movingGifs(film, media.files) : []
  const fileName = `${crypto.randomUUID()}.${choice.format}`
  const worker = new Worker(new URL('./exportWorker.ts', import.meta.url), { type: 'module' })
  const kept = holdFile(fileName)
  const send = (message: ToWorker, pieces: Transferable[] = []) => worker.postMessage(message, pieces)

  let tell: (part: number) => void = () => undefined
  let settle: { resolve: (answer: string[]) => void; reject: (error: Error) => void } | undefined
  const answer = (message: ToWorker) =>
    new Promise<string[]>((resolve, reject) => {
      settle = { resolve, reject }
      send(message)
    })
  worker.addEventListener('message', ({ data }: MessageEvent<FromWorker>) => {
    if (data.kind === 'progress') tell(data.part)
    else if (data.kind === 'failed') settle?.reject(new Error(data.problem))
    else if (data.kind === 'words')
      wordsFor(data, film, fonts).then(
        (words) => send(words, words.kind === 'words' ? [words.words.bitmap] : []),
        (error: unknown) => settle?.reject(error instanceof Error ? error : new Error(String(error))),
      )
    else settle?.resolve(data.kind === 'prepared' ? data.unreadable : [])
  })
  worker.addEventListener('error', ({ message }) => settle?.reject(new Error(message || 'The worker has stopped')))

  const drop = async (after?: number) => {
    worker.terminate()
    settle?.reject(new DOMException('The export was cancelled', 'AbortError'))
    await kept.drop(after)
  }
  try {
    const order = { film, media, format: choice.format, encoding: encodingOf(film, choice), gains, fileName }
    const unreadable = new Set(await answer({ kind: 'prepare', order }))
    return {
      unreadable: clipsOf(film).filter(({ id }) => unreadable.has(id)),
      empty,
      samples,
      still,
      async write(onProgress) {
        tell = onProgress
        await answer({ kind: 'begin' })
        worker.terminate()
        const file = await kept.read()
        return new File([file], fileName, { type: typeOfFormat[choice.format] })
      },
      drop,
    }
  } catch (error) {
    await drop()
    throw error
  }
}
