import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { websiteOf } from '~/modules/websites/screen/storedWebsite'
import { workspaceFonts } from '~/shared/fonts/workspaceFonts'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { siteFiles } from './siteFiles'

/** A website as it was saved last. */
export async function downloadSite({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  return project ? siteFiles(websiteOf(project), name, await workspaceFonts()) : []
}
