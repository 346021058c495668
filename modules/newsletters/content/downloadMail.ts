import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { mailDocument } from './mailHtml'
import { newsletterOf } from './newsletter'

/** A newsletter as it was saved last. */
export async function downloadMail({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  if (!project) return []
  const page = mailDocument(newsletterOf(project), document.documentElement.lang)
  return [{ name: `${fileNameOf(name, 'mail')}.html`, file: new Blob([page], { type: 'text/html;charset=utf-8' }) }]
}
