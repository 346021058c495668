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

/** Writes a film that is packed with others, if all its clips can be read. */
async function filmToPack({ unreadable, write, drop }: FilmExport, { signal, goesOn }: Packing): Promise<Blob> {
  signal.addEventListener('abort', () => void drop())
  try {
    if (unreadable.length > 0) throw new Error('Some clips of the film cannot be read')
    const file = await write(goesOn)
    // Its place on the disk is cleared at once.
    return new Blob([await file.arrayBuffer()], { type: file.type })
  } finally {
    await drop()
  }
}

/** Writes a film as it was saved last. That takes a while, so a card of its own tells of it. */
export async function downloadFilm(
  { id, name, workspaceId }: StoredProject,
  form: string,
  packing?: Packing,
): Promise<ProjectFile[] | null> {
  const project = await fetchDesignProject(id)
  const film = project && filmOf(project)
  if (!film || lengthOf(film) === 0) return []
  const choice = { ...usualChoice, format: form as ExportFormat }
  const sourceOf = async (key: string) => (await resolveStorageKeys([key], 'assets', id))[key]
  const { files: fonts } = await new QueryClient().fetchQuery(brandFontsQuery(workspaceId))
  const prepared = await prepareExport(film, choice, { files: { sourceOf }, fonts })
  const fileName = `${fileNameOf(name, 'film')}.${form}`
  if (packing) return [{ name: fileName, file: await filmToPack(prepared, packing) }]
  if (!(await askAboutUnreadable(prepared))) return null
  void runExport(film, prepared, {
    name: fileName,
    form: formOfExport(film, choice),
    picture: await drawFilmPicture(film, { sourceOf }),
  })
  return null
}
