/*
 * Turns a stored newsletter into an HTML file for download or into a picture for lists. Both ways
 * fetch the project and read it with newsletterOf; the download also needs the workspace, whose
 * name and company details go into the postal address.
 */
import { pictureOfPage } from '~/modules/create/services/builder/keepPagePicture'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { postalAddressOf } from '~/packages/core/marketing/campaignMail'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import { keepMailPicture } from './keepMailPicture'
import { mailFile } from './mailFile'
import { mailWidth, newsletterOf } from './newsletter'

/** A newsletter as it was saved last. */
export async function downloadMail({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  // A project that is not found gives an empty list rather than an error.
  if (!project) return []
  const language = document.documentElement.lang
  // A failed query rejects here, so no file is made without the workspace's details.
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

/** A newsletter as lists show it. */
export async function pictureOfMail(id: string): Promise<string | undefined> {
  const project = await fetchDesignProject(id, true)
  const mail = project && newsletterOf(project)
  // The first page stands for the mail; without one there is no picture.
  const [page] = mail?.pages ?? []
  if (!mail || !page) return undefined
  return pictureOfPage({ html: page.html, css: cssOfPage(mail, page) }, mailWidth)
}
