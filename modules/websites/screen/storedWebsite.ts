import { useQuery } from '@tanstack/react-query'
import { useSettledProject } from '~/modules/create/services/access/OpenProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { StoredWebsite } from '~/modules/websites/content/openWebsite'
import { emptyWebsite } from '~/modules/websites/content/newWebsite'
import { readWebsite, type Website, type WebsiteContent } from '~/modules/websites/content/website'
import { translations } from '~/packages/core/translations'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Design } from '~/shared/drawing/stored/design'
import { findDraft } from '~/shared/editor/saving/drafts'

export const pageName = (number: number): string =>
  number === 1
    ? translations.t('website:pages.home', 'Home')
    : translations.t('website:pages.numbered', 'Page {{number}}', { number })

/** The row of a site that has none, or whose row cannot be read just now. */
export const websiteWithoutRow = (id: string, workspace_id: string, name: string): Design => ({
  id,
  name,
  workspace_id,
  kind: 'website',
  project_type: 'website',
  updated_at: new Date().toISOString(),
  current_version: null,
  can_edit: true,
  can_export: true,
})

/** What a project holds; a site without content has one empty page. */
export function websiteOf(project: Pick<Design, 'content'>): Website {
  const content = jsonObject(JSON.parse(JSON.stringify(project.content ?? {}))) as WebsiteContent
  return content.html || content.gjsProject || content.pages
    ? readWebsite(content, pageName)
    : emptyWebsite(pageName(1))
}

/** Work that this browser has kept of a site that was never stored, or can't be read without a connection. */
async function readKept(id: string): Promise<StoredWebsite | null> {
  const draft = await findDraft<Website>(id)
  if (draft?.editorType !== 'website') return null
  const { name = '' } = (draft.row ?? {}) as { name?: string }
  const project = { ...websiteWithoutRow(id, draft.tenantId, name), current_version: draft.basedOn }
  return { project, website: draft.content, isNew: draft.basedOn === null, isKept: true }
}

async function loadWebsite(id: string): Promise<StoredWebsite | null> {
  try {
    const project = await fetchDesignProject(id)
    if (project) return { project, website: websiteOf(project) }
    const kept = await readKept(id)
    return kept?.isNew ? kept : null
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? await readKept(id) : null
    if (kept) return kept
    throw error
  }
}

/** A site as it is stored. It is read once each time: from then on the editor knows better than the store. */
export function useStoredWebsite(id: string, isBegun: boolean) {
  const settled = useSettledProject(id)
  return useQuery({
    queryKey: ['opened-website', id],
    queryFn: () => loadWebsite(id),
    enabled: settled !== '' && !isBegun,
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
    structuralSharing: false,
  })
}
