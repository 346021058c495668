import { useQuery } from '@tanstack/react-query'
import { Navigate, useSearchParams } from 'react-router'
import { backendClient } from '~/packages/db/backendClient'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'

/** The site of a project; one that was never given an address gets its place among the websites now. */
async function siteOfProject(projectId: string): Promise<string> {
  const { data } = await backendClient
    .from('workspace_website_projects')
    .select('name, workspace_id, websites(id)')
    .eq('id', projectId)
    .single()
    .throwOnError()
  const [known] = [data.websites].flat()
  if (known) return known.id
  const site = {
    p_id: crypto.randomUUID(),
    p_workspace_id: data.workspace_id,
    p_name: data.name,
    p_design_id: projectId,
  }
  return (await backendClient.rpc('create_website', site).throwOnError()).data.id
}

/** Links to a site name it in the query, by itself or by its project. */
export function SiteLink() {
  const { t } = useTranslation('sites')
  const [params] = useSearchParams()
  const [site, design, tab] = ['site', 'design', 'tab'].map((name) => params.get(name))
  const found = useQuery({
    queryKey: ['site-of-project', design],
    queryFn: () => siteOfProject(design ?? ''),
    enabled: !site && Boolean(design),
    retry: false,
  })
  const id = site ?? found.data
  if (id) return <Navigate to={`/customers/websites/${encodeURIComponent(id)}${tab ? `?tab=${tab}` : ''}`} replace />
  if (!design) return <Navigate to="/customers/websites" replace />
  return found.isError ? (
    <ErrorState title={t('site.notRead', 'The website could not be loaded')} onRetry={() => void found.refetch()} />
  ) : (
    <Skeleton rows={6} />
  )
}
