import { QueryClient } from '@tanstack/react-query'
import { askToHandOut } from '~/modules/create/services/projects/askToHandOut'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { filmOf } from '~/modules/videos/document/storedFilm'
import { lengthOf, type VideoProject } from '~/modules/videos/model/film'
import { fillFilm } from '~/modules/videos/placeholders/fillFilm'
import { heardIn } from '~/modules/videos/sound/SoundMixer'
import { drawFilmPicture } from '~/modules/videos/saving/drawFilmPicture'
import { probeEncoderSupport } from '~/modules/videos/services/encoders'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { translations } from '~/packages/core/translations'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { filledPlacesQuery } from '~/shared/brand/filledPlaces'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import { showToast } from '~/shared/ui/showToast'
import type { Packing, ProjectFile, StoredProject } from '~/shared/nav/feature'
import { askAboutMissing } from './askAboutMissing'
import { type ExportFormat, usualChoice } from './exportChoice'
import { type FilmExport, prepareExport } from './exportFilm'
import { formOfExport } from './formOfExport'
import { runExport } from './runExport'

const sourcesOf = (id: string) => async (key: string) => (await resolveStorageKeys([key], 'assets', id))[key]

/** What the person's company fills into places of a film. */
const placesFor = (client: QueryClient, workspaceId: string) =>
  client.fetchQuery(filledPlacesQuery(workspaceId, getOmnarSession()?.user_id ?? ''))

/** A film as lists show it; nothing of an empty one. */
export async function pictureOfFilm(id: string): Promise<string | undefined> {
  const project = await fetchDesignProject(id, true)
  const film = project && filmOf(project)
  if (!film) return undefined
  const places = await placesFor(new QueryClient(), project.workspace_id)
  return drawFilmPicture(fillFilm(film, places, ''), { sourceOf: sourcesOf(id) })
}

/** A film as it was saved last, ready to be written; undefined while there is nothing in it. */
async function prepareStored({ id, workspaceId }: StoredProject, format: ExportFormat) {
  const project = await fetchDesignProject(id)
  const film = project && filmOf(project)
  if (!film || lengthOf(film) === 0) return undefined
  const choice = { ...usualChoice, format }
  const sourceOf = sourcesOf(id)
  const client = new QueryClient()
  const [{ files: fonts }, places] = await Promise.all([
    client.fetchQuery(brandFontsQuery(workspaceId)),
    placesFor(client, workspaceId),
  ])
  const prepared = await prepareExport(film, choice, { files: { sourceOf }, fonts, places })
  return { film: fillFilm(film, places, ''), choice, prepared, sourceOf }
}

/** Its place on the disk is cleared at once. */
async function writtenFile({ write, drop }: FilmExport, goesOn: (part: number) => void): Promise<Blob> {
  try {
    const file = await write(goesOn)
    return new Blob([await file.arrayBuffer()], { type: file.type })
  } finally {
    await drop()
  }
}

/** Writes a film that is packed with others, if all its clips can be read. */
async function filmToPack(prepared: FilmExport, { signal, goesOn }: Packing): Promise<Blob> {
  signal.addEventListener('abort', () => void prepared.drop())
  if (prepared.unreadable.length > 0) {
    await prepared.drop()
    throw new Error('Some clips of the film cannot be read')
  }
  if (await askAboutMissing(prepared)) return writtenFile(prepared, goesOn)
  throw new Error('Some placeholders of the film are empty')
}

/** Whether several players would show an MP4 of it that is written here, but stay silent. */
const hasUnusualSound = async (film: VideoProject): Promise<boolean> =>
  heardIn(film).length > 0 && !(await probeEncoderSupport()).aac

/** Writes a film for those who only watch it; null where somebody would rather not go without some clips. */
export async function writeFilmToShow(
  project: StoredProject,
  tell: (part: number) => void,
): Promise<ProjectFile | null> {
  for (const format of ['mp4', 'webm'] as const) {
    // oxlint-disable-next-line no-await-in-loop -- the second is only for browsers that can't write the first
    const stored = await prepareStored(project, format).catch((error: unknown) => {
      if (format === 'webm') throw error
      return null
    })
    if (stored === undefined) throw new Error('The film is still empty')
    // oxlint-disable-next-line no-await-in-loop -- the same
    if (stored && format === 'mp4' && (await hasUnusualSound(stored.film))) {
      // oxlint-disable-next-line no-await-in-loop -- the same
      await stored.prepared.drop()
      continue
    }
    // oxlint-disable-next-line no-await-in-loop -- the same
    if (stored && !(await askAboutMissing(stored.prepared))) return null
    try {
      if (stored)
        // oxlint-disable-next-line no-await-in-loop -- the same
        return {
          name: `${fileNameOf(project.name, 'film')}.${format}`,
          file: await writtenFile(stored.prepared, tell),
        }
    } catch (error) {
      if (format === 'webm') throw error
      console.warn('[videos] This browser writes no MP4:', error)
    }
  }
  return null
}

/** Writes a film as it was saved last. That takes a while, so a card of its own tells of it. */
export async function downloadFilm(
  project: StoredProject,
  form: string,
  packing?: Packing,
): Promise<ProjectFile[] | null> {
  const stored = await prepareStored(project, form as ExportFormat)
  if (!stored) return []
  const { film, choice, prepared, sourceOf } = stored
  const fileName = `${fileNameOf(project.name, 'film')}.${form}`
  if (form === 'mp4' && (await hasUnusualSound(film)))
    showToast({
      kind: 'info',
      title: translations.t(
        'videos:export.unusualSound',
        'Some players will play this MP4 without sound, because this browser can’t write AAC. WebM keeps it.',
      ),
      action: {
        label: translations.t('videos:export.takeWebm', 'Export as WebM'),
        onClick: () =>
          void askToHandOut(project, 'download', { id: 'webm' }).then(
            () => downloadFilm(project, 'webm'),
            ({ message }: Error) => showToast({ kind: 'error', title: message }),
          ),
      },
    })
  if (packing) return [{ name: fileName, file: await filmToPack(prepared, packing) }]
  if (!(await askAboutMissing(prepared))) return null
  void runExport(film, prepared, {
    name: fileName,
    form: formOfExport(film, choice),
    picture: await drawFilmPicture(film, { sourceOf }),
  })
  return null
}
