import { QueryClient } from '@tanstack/react-query'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { flattenLayers } from '~/modules/photos/model/layerTree'
import { photoOf } from '~/modules/photos/model/photoSnapshot'
import { setTextFiles } from '~/modules/photos/text/textFonts'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { photoFile } from './photoFile'

/** A photo as a file, as it is stored now; none where it is no longer there. */
export async function downloadPhoto({ id }: Pick<StoredProject, 'id'>, form: string): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  const photo = project && photoOf(project)
  if (!photo) return []
  if (flattenLayers(photo.layers).some(({ textData }) => textData)) {
    const { files } = await new QueryClient().fetchQuery(brandFontsQuery(project.workspace_id))
    setTextFiles(files)
  }
  const file = await photoFile(photo, form === 'jpeg' ? 'jpeg' : 'png')
  return [{ name: `${fileNameOf(project.name, 'photo')}.${form === 'jpeg' ? 'jpg' : 'png'}`, file }]
}
