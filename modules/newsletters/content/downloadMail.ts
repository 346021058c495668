import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { postalAddressOf } from '~/packages/core/marketing/campaignMail'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { keepMailPicture } from './keepMailPicture'
import { mailFile } from './mailFile'
import { newsletterOf } from './newsletter'

/** A newsletter as it was saved last. */
export async function downloadMail({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  if (!project) return []
  const language = document.documentElement.lang
  const { data: workspace } = await backendClient
    .from('workspaces')
    .select('name, settings')
    .eq('id', project.workspace_id)
    .single()
    .throwOnError()
  const details = jsonObject(jsonObject(workspace.settings).company_details)
  const postalAddress = postalAddressOf(details, workspace.name, language)
  const keep = keepMailPicture(project.workspace_id)
  return [await mailFile(newsletterOf(project), { name, language, postalAddress, keep })]
}
