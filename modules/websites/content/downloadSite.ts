import { pictureOfPage } from '~/modules/create/services/builder/keepPagePicture'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { websiteOf } from '~/modules/websites/screen/storedWebsite'
import { workspaceFonts } from '~/shared/fonts/workspaceFonts'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import { siteFiles } from './siteFiles'

/** A website as it was saved last. */
export async function downloadSite({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const project = await fetchDesignProject(id)
  return project ? siteFiles(websiteOf(project), name, await workspaceFonts()) : []
}

/** Its first page as lists show it. */
export async function pictureOfSite(id: string): Promise<string | undefined> {
  const project = await fetchDesignProject(id, true)
  const site = project && websiteOf(project)
  const [page] = site?.pages ?? []
  if (!site || !page) return undefined
  return pictureOfPage({ html: page.html, css: cssOfPage(site, page), language: site.facts.seo.language ?? '' })
}
