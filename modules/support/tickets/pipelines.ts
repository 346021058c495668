import { queryOptions } from '@tanstack/react-query'
import { languageOfTag } from '~/packages/core/languages/formats'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

type Tables = Database['public']['Tables']
export type SupportPipelineStage = Tables['support_pipeline_stages']['Row']
export type SupportPipeline = Tables['support_pipelines']['Row'] & { stages: SupportPipelineStage[] }

async function readPipelines(workspaceId: string, signal: AbortSignal): Promise<SupportPipeline[]> {
  const { data } = await backendClient
    .from('support_pipelines')
    .select('*, stages:support_pipeline_stages(*)')
    .eq('workspace_id', workspaceId)
    .order('sort_order')
    .order('sort_order', { referencedTable: 'stages' })
    .abortSignal(signal)
    .throwOnError()
  return data
}

/** What the first pipeline and its stages are called. In English the backend knows it. */
async function firstWords(): Promise<string[] | undefined> {
  const language = languageOfTag(translations.language)
  if (language === 'en' || !(await textsHere(language, 'support'))) return undefined
  const { t } = translations
  return [
    t('support:title', 'Tickets'),
    t('support:status.new', 'New'),
    t('support:status.open', 'Open'),
    t('support:status.inProgress', 'In progress'),
    t('support:status.pending', 'Pending'),
    t('support:status.resolved', 'Resolved'),
    t('support:status.closed', 'Closed'),
  ]
}

/** The pipelines of a workspace with their stages. One that has none yet gets its first. */
export const pipelinesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['support-pipelines', workspaceId],
    queryFn: async ({ signal }) => {
      const found = await readPipelines(workspaceId, signal)
      if (found.length > 0) return found
      await backendClient.rpc('seed_default_support_pipeline', {
        p_workspace_id: workspaceId,
        p_words: await firstWords(),
      })
      return readPipelines(workspaceId, signal)
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
