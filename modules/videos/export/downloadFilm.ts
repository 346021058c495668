import { QueryClient } from '@tanstack/react-query'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { filmOf } from '~/modules/videos/document/storedFilm'
import { lengthOf } from '~/modules/videos/model/film'
import { drawFilmPicture } from '~/modules/videos/saving/drawFilmPicture'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import type { Packing, ProjectFile, StoredProject } from '~/shared/nav/feature'
import { askAboutUnreadable } from './askAboutUnreadable'
import { type ExportFormat, usualChoice } from './exportChoice'
import { type FilmExport, prepareExport } from './exportFilm'
import { formOfExport } from './formOfExport'
import { runExport } from './runExport'

/** A film as it was saved last, ready to be written; undefined while there is nothing in it. */
async function prepareStored({ id, workspaceId }: StoredProject, format: ExportFormat) {
  const project = await fetchDesignProject(id)
  const film = project && filmOf(project)
  if (!film || lengthOf(film) === 0) return undefined
  const choice = { ...usualChoice, format }
  const sourceOf = async (key: string) => (await resolveStorageKeys([key], 'assets', id))[key]
  const { files: fonts } = await new QueryClient().fetchQuery(brandFontsQuery(workspaceId))
  const prepared = await prepareExport(film, choice, { files: { sourceOf }, fonts })
  return { film, choice, prepared, sourceOf }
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
  if (prepared.unreadable.length === 0) return writtenFile(prepared, goesOn)
  await prepared.drop()
  throw new Error('Some clips of the film cannot be read')
}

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
    if (stored && !(await askAboutUnreadable(stored.prepared))) return null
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
  if (packing) return [{ name: fileName, file: await filmToPack(prepared, packing) }]
  if (!(await askAboutUnreadable(prepared))) return null
  void runExport(film, prepared, {
    name: fileName,
    form: formOfExport(film, choice),
    picture: await drawFilmPicture(film, { sourceOf }),
  })
  return null
}
