import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { isId } from '~/packages/core/isId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useParams } from 'react-router'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { openSession } from '~/modules/knowledge/wiki/page/pageSession'
import { readPage, resolvePageAccess } from '~/modules/knowledge/wiki/pagesData'
import { useKnowledgePages } from '~/modules/knowledge/wiki/useKnowledgePages'
import { OpenedPage } from './OpenedPage'
import { PageGone } from './PageGone'

/** A page of the wiki, wherever the link to it came from. */
export function PageScreen() {
  const { t } = useTranslation('kb')
  const { pageId = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const { selectWorkspace } = useCurrentWorkspace()
  const { updatePage } = useKnowledgePages()
  const query = useQuery({
    queryKey: ['page', pageId, workspaceId],
    queryFn: async ({ signal }) => {
      if (!isId(pageId)) return {}
      const read = await readPage(workspaceId, pageId, signal)
      if (read) return { read, session: await openSession(read, (id, title) => updatePage(id, { title })) }
      const elsewhere = await resolvePageAccess(pageId)
      return { elsewhere: elsewhere?.workspace_id === workspaceId ? undefined : elsewhere?.workspace_id }
    },
    enabled: workspaceId !== '',
    // What changes meanwhile arrives by itself.
    staleTime: Infinity,
    gcTime: 0,
    structuralSharing: false,
  })
  const elsewhere = query.data?.elsewhere
  useEffect(() => {
    if (elsewhere) void selectWorkspace(elsewhere)
    // Once for each answer.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [elsewhere])

  if (query.data?.read) {
    const { read, session } = query.data
    return <OpenedPage key={session.id} read={read} session={session} />
  }
  return (
    <Page title={t('wiki.title', 'Wiki')} ground="sheet">
      <QueryView
        query={query}
        skeleton={<PageSkeleton />}
        errorTitle={t('wiki.pageFailed', 'The page could not be loaded')}
      >
        {() => (elsewhere ? <PageSkeleton /> : <PageGone />)}
      </QueryView>
    </Page>
  )
}

function PageSkeleton() {
  return (
    <div aria-hidden className="mx-auto flex max-w-read animate-skeleton flex-col gap-4 pt-6 md:px-14">
      <div className="h-8 w-3/5 rounded-full bg-muted" />
      {['w-full', 'w-11/12', 'w-4/5', 'w-full', 'w-2/3'].map((width, line) => (
        <div key={line} className={`h-3 rounded-full bg-muted ${width}`} />
      ))}
    </div>
  )
}
