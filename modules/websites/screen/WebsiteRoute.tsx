import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { emptyWebsite } from '~/modules/websites/content/newWebsite'
import type { SiteFacts } from '~/modules/websites/content/website'
import type { StoredBuilt } from '~/modules/websites/services/openBuilt'
import { builtWithoutRow, useStoredBuilt } from '~/modules/websites/services/storedBuilt'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { OpenedWebsite } from './OpenedWebsite'
import { readEarlierWebsite, resolveWebsiteDesign } from './resolveWebsiteDesign'
import { pageName, websiteOf } from './storedWebsite'

/** The editor for websites: with the one that the address names, or with an empty one. */
export function WebsiteRoute() {
  const { id, isBegun } = useProjectId()
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('website')
  if (!hasTexts) return null
  // Guests open what was shared with them, and have no place for anything new.
  if (isBegun && !workspaceId) return <Navigate to="/home" replace />
  return <WebsiteScreen key={id} id={id} isBegun={isBegun} />
}

function WebsiteScreen({ id, isBegun }: { id: string; isBegun: boolean }) {
  const { t } = useTranslation('website')
  const workspaceId = useWorkspaceId()
  const opened = useStoredBuilt('website', id, isBegun, websiteOf)
  const [begun] = useState<StoredBuilt<SiteFacts>>(() => ({
    project: builtWithoutRow('website', id, workspaceId, t('untitledWebsite', 'Untitled Website')),
    content: emptyWebsite(pageName(1)),
    isNew: true,
  }))
  // Once it was saved elsewhere, what began here is read anew like any other.
  const known = opened.data === undefined && isBegun ? begun : opened.data
  // Links may name the site in place of its project.
  const [search] = useSearchParams()
  const site = useQuery({
    queryKey: ['website-design', id],
    queryFn: async () => {
      const design = await resolveWebsiteDesign(id)
      return design ? { design } : { earlier: await readEarlierWebsite(id) }
    },
    enabled: known === null,
    retry: false,
    staleTime: 'static',
    gcTime: 0,
  })
  if (site.data?.design) {
    const next = new URLSearchParams(search)
    next.delete('id')
    next.set('design', site.data.design.id)
    return <Navigate to={`?${next.toString()}`} replace />
  }
  const stored = known === null ? site.data?.earlier : known
  return (
    <OpenProject
      id={id}
      opened={site.isError ? site : opened}
      project={stored && stored.project}
      problem={
        opened.isError && !(opened.error instanceof TypeError)
          ? t('unreadable', 'This website could not be read. It is still stored, and nothing in it was changed.')
          : undefined
      }
      shows={(kind) => kind === 'website'}
    >
      {(place) => stored && <OpenedWebsite key={`${id} ${opened.dataUpdatedAt}`} stored={stored} {...place} />}
    </OpenProject>
  )
}
