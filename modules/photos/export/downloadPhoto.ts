import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { photoOf } from '~/modules/photos/model/photoSnapshot'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { photoFile } from './photoFile'

/** A photo as a file, as it is stored now; none where it is no longer there. */
export async function downloadPhoto({ id }: Pick<StoredProject, 'id'>, form: string): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  const photo = project && photoOf(project)
  if (!photo) return []
  const file = await photoFile(photo, form === 'jpeg' ? 'jpeg' : 'png')
  return [{ name: `${fileNameOf(project.name, 'photo')}.${form === 'jpeg' ? 'jpg' : 'png'}`, file }]
}
