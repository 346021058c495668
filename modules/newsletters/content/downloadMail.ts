import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { keepMailPicture } from './keepMailPicture'
import { mailFile } from './mailFile'
import { newsletterOf } from './newsletter'

/** A newsletter as it was saved last. */
export async function downloadMail({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  if (!project) return []
  const language = document.documentElement.lang
  return [await mailFile(newsletterOf(project), { name, language, keep: keepMailPicture(project.workspace_id) })]
}
