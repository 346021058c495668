import { useQuery } from '@tanstack/react-query'
import { Navigate, useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { PageSkeleton } from '~/shared/shell/PageSkeleton'
import { ErrorState } from '~/shared/ui/ErrorState'

/** Where somebody arrives who uses a template of a portal, maybe of another company: a design of their own begins with it. */
export function SharedTemplate() {
  const { t } = useTranslation('portals')
  const [search] = useSearchParams()
  const workspace_id = useWorkspaceId()
  const [link, template_id] = [search.get('portal') ?? '', search.get('template') ?? '']
  const query = useQuery({
    queryKey: ['shared-template', workspace_id, link, template_id],
    queryFn: () => callFunction('use-portal-template', { link, template_id, workspace_id }),
    enabled: workspace_id !== '' && template_id !== '',
    gcTime: 0,
    retry: false,
  })
  // Somebody has kept the address without what stood behind it.
  if (!template_id) return <Navigate to="/create" replace />
  if (query.data) return <Navigate to={`/create/editor?from=${query.data.template_id}`} replace />
  if (!query.isError) return <PageSkeleton />
  return (
    <main className="flex min-w-0 flex-1 flex-col bg-card">
      <ErrorState
        title={t('portal.templateFailed', 'This template could not be added to your workspace')}
        text={reasonOf(query.error)}
        onRetry={() => void query.refetch()}
      />
    </main>
  )
}
