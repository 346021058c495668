import { QueryClient } from '@tanstack/react-query'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { filmOf } from '~/modules/videos/document/storedFilm'
import { lengthOf } from '~/modules/videos/model/film'
import { drawFilmPicture } from '~/modules/videos/saving/drawFilmPicture'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { translations } from '~/packages/core/translations'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { type ExportFormat, nameOfLines, usualChoice } from './exportChoice'
import { prepareExport } from './exportFilm'
import { runExport } from './runExport'

/** Writes a film as it was saved last. That takes a while, so a card of its own tells of it. */
export async function downloadFilm(
  { id, name, workspaceId }: StoredProject,
  form: string,
): Promise<ProjectFile[] | null> {
  const { t } = translations
  const project = await fetchDesignProject(id)
  const film = project && filmOf(project)
  if (!film || lengthOf(film) === 0) return []
  const choice = { ...usualChoice, format: form as ExportFormat }
  const sourceOf = async (key: string) => (await resolveStorageKeys([key], 'assets', id))[key]
  const { files: fonts } = await new QueryClient().fetchQuery(brandFontsQuery(workspaceId))
  const prepared = await prepareExport(film, choice, { files: { sourceOf }, fonts })
  const { unreadable } = prepared
  const isWanted =
    unreadable.length === 0 ||
    (await askToConfirm({
      title: t('videos:export.unreadable', '{{count}} clips can’t be read', { count: unreadable.length }),
      text: [...new Set(unreadable.map((clip) => clip.name))].join(', '),
      action: t('videos:export.without', 'Export without them'),
      danger: false,
    }))
  if (!isWanted) {
    await prepared.drop()
    return null
  }
  const { width, height } = film.resolution
  const format = { mp4: 'MP4', webm: 'WebM', wav: 'WAV' }[choice.format]
  void runExport(film, prepared, {
    name: `${fileNameOf(name, 'film')}.${form}`,
    form: form === 'wav' ? format : `${format}, ${nameOfLines(Math.min(width, height))}`,
    picture: await drawFilmPicture(film),
  })
  return null
}
