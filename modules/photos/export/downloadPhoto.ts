import { QueryClient } from '@tanstack/react-query'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { flattenLayers } from '~/modules/photos/model/layerTree'
import { photoOf } from '~/modules/photos/model/photoSnapshot'
import { setTextFiles } from '~/modules/photos/text/textFonts'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { renderPhotoThumbnail } from '~/modules/photos/saving/renderPhotoThumbnail'
import { photoFile } from './photoFile'

/** A photo as it is stored now, with the typefaces of its texts. */
async function storedPhoto(id: string, isGlance = false) {
  const project = await fetchDesignProject(id, isGlance)
  const photo = project && photoOf(project)
  if (!photo) return undefined
  if (flattenLayers(photo.layers).some(({ textData }) => textData)) {
    const { files } = await new QueryClient().fetchQuery(brandFontsQuery(project.workspace_id))
    setTextFiles(files)
  }
  return { name: project.name, photo }
}

/** A photo as a file; none where it is no longer there. */
export async function downloadPhoto({ id }: Pick<StoredProject, 'id'>, form: string): Promise<ProjectFile[]> {
  const stored = await storedPhoto(id)
  if (!stored) return []
  const { name, photo } = stored
  const file = await photoFile(photo, form === 'jpeg' ? 'jpeg' : 'png')
  return [{ name: `${fileNameOf(name, 'photo')}.${form === 'jpeg' ? 'jpg' : 'png'}`, file }]
}

/** A photo as lists show it; nothing of an empty one. */
export async function pictureOfPhoto(id: string): Promise<string | undefined> {
  const { layers = [], width = 0, height = 0 } = (await storedPhoto(id, true))?.photo ?? {}
  return layers.length > 0 ? ((await renderPhotoThumbnail(layers, width, height)) ?? undefined) : undefined
}
