import { queryOptions } from '@tanstack/react-query'
import type { TemplateHandout } from '~/packages/core/documents/templateHandout'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import { defaultSetId, templateSets, templatesOf } from '~/shared/documents/templateSets'

/** Hands all styles to all workspaces. The same id is the same run. */
export async function distributeTemplateSets(id: string): Promise<void> {
  const handedOut = templateSets.map((set) => ({
    id: set.id,
    name: set.name,
    templates: templatesOf(set).map(({ documentType, name, category, html }) => ({
      documentType,
      name,
      category,
      html,
    })),
  }))
  await callFunction('distribute-templates', { id, defaultSetId, templateSets: handedOut })
}

/** How far the last run is, and what became of it. */
export const distributionQuery = queryOptions({
  queryKey: ['background-jobs', 'template distribution'],
  queryFn: async ({ signal }) => {
    const { data } = await backendClient
      .from('background_jobs')
      .select('id, status, progress, result, created_at')
      .eq('kind', 'template_distribution')
      .order('created_at', { ascending: false })
      .limit(1)
      .abortSignal(signal)
      .throwOnError()
    const [run] = data
    if (!run) return null
    const {
      templatesCreated = 0,
      workspacesUpdated = 0,
      sets = [],
      errors = [],
    } = jsonObject(run.result) as unknown as Partial<TemplateHandout>
    return { ...run, result: { templatesCreated, workspacesUpdated, sets, errors } }
  },
  refetchInterval: ({ state }) => (state.data?.status === 'running' ? 1500 : false),
})
