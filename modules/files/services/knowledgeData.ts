import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { requireChanged } from '~/shared/records/requireChanged'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

export type IndexStatus = 'pending' | 'indexed' | 'failed'

const statuses: Record<string, IndexStatus | undefined> = {
  pending: 'pending',
  processing: 'pending',
  indexed: 'indexed',
  error: 'failed',
  failed: 'failed',
}

/** What the knowledge base knows of the files of the library. */
export function useRagAssetStatuses(): Map<string, IndexStatus> {
  const workspaceId = useWorkspaceId()
  const { data } = useQuery({
    queryKey: ['rag-asset-statuses', workspaceId],
    queryFn: async ({ signal }) => {
      const rows = await fetchAllRows(() =>
        backendClient
          .from('rag_indexed_documents')
          .select('entity_id, status')
          .match({ workspace_id: workspaceId, entity_type: 'asset' })
          .order('id')
          .abortSignal(signal),
      )
      return new Map(
        rows.flatMap(({ entity_id, status }): [string, IndexStatus][] => {
          const known = statuses[status ?? '']
          return known ? [[entity_id, known]] : []
        }),
      )
    },
    enabled: workspaceId !== '',
    staleTime: 30_000,
  })
  return data ?? new Map()
}

const ended = ['completed', 'failed', 'partial']
const untilNextLook = 3000

/** The last run that added a folder to the knowledge base, followed until it has ended. */
export const folderIngestQuery = (folderId: string) =>
  queryOptions({
    queryKey: ['kb-ingest-jobs', folderId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('kb_ingest_jobs')
        .select('id, status, total, done, failed, updated_at')
        .match({ kind: 'library', source: folderId })
        .order('created_at', { ascending: false })
        .limit(1)
        .abortSignal(signal)
        .throwOnError()
      return data[0] ?? null
    },
    refetchInterval: (query) =>
      query.state.data && !ended.includes(query.state.data.status ?? '') ? untilNextLook : false,
  })

type Wish =
  | { folderId: string; recursive?: boolean; intoFolderId?: string | null }
  | { assetIds: string[] }
  | { jobId: string; mode: 'resume' }

/** Adds folders or files to the knowledge base, and goes on with runs that stopped. */
export function useKbIngest() {
  const { t } = useTranslation('files')
  const queryClient = useQueryClient()
  const refresh = () => {
    for (const list of ['kb-ingest-jobs', 'rag-asset-statuses'])
      void queryClient.invalidateQueries({ queryKey: [list] })
  }
  const ingest = useMutation({
    mutationFn: (wish: Wish) => callFunction('kb-ingest-folder', wish),
    onSuccess: refresh,
    meta: { failureTitle: t('i18n.failedToAddToKnowledgeBase', 'Failed to add to Knowledge Base') },
  })
  const forget = useMutation({
    mutationFn: async (assetId: string) => {
      const { data } = await backendClient
        .from('rag_indexed_documents')
        .delete()
        .match({ entity_type: 'asset', entity_id: assetId })
        .select('id')
        .throwOnError()
      requireChanged(data)
    },
    onSuccess: refresh,
    meta: { failureTitle: t('notForgotten', 'The file could not be removed from the knowledge base') },
  })
  return { ingest, forget }
}
