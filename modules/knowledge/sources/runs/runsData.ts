/*
 * Reads import runs from kb_ingest_jobs: the latest of a workspace, one by id, or the last of a
 * source. All three query keys begin with 'kb-runs', so invalidating that prefix reaches each of
 * them. Each query sets its own pace and stops looking once nothing is running.
 */
import { queryOptions } from '@tanstack/react-query'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { backendClient } from '~/packages/db/backendClient'
import { type ImportRun, isRunning } from './runs'

/**
 * Has to match ImportRun field by field; the last entry renames the joined folder to folder.
 */
const columns =
  'id, kind, source, name, status, error, total, done, failed, is_truncated, wiki_folder_id, created_by, created_at, folder:knowledge_folders(name)'
/**
 * In milliseconds.
 */
const untilNextLook = 1000

/** Why it ended, in the language of the reader. */
const inOwnWords = async (run: ImportRun): Promise<ImportRun> => ({
  ...run,
  error: run.error && (await translateRefusal(run.error)),
})

export const runsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['kb-runs', workspaceId],
    // Errors stay as stored here; RunRow translates them.
    queryFn: async ({ signal }): Promise<ImportRun[]> => {
      const rows = backendClient.from('kb_ingest_jobs').select(columns).eq('workspace_id', workspaceId)
      // Newest first is needed, not just nice: runsToShow keeps the first run it meets for a
      // source and takes it for the last one.
      const { data } = await rows.order('created_at', { ascending: false }).limit(50).abortSignal(signal).throwOnError()
      return data
    },
    enabled: workspaceId !== '',
    // Every two seconds while at least one run is going.
    refetchInterval: ({ state }) => (state.data?.some(isRunning) ? 2 * untilNextLook : false),
  })

/**
 * Gives null when there is no such row, and rejects when the reading fails. followRun depends on
 * that difference.
 */
export async function readRun(id: string): Promise<ImportRun | null> {
  const { data } = await backendClient.from('kb_ingest_jobs').select(columns).eq('id', id).maybeSingle().throwOnError()
  return data && inOwnWords(data)
}

/** How far a run is, also before it stands. */
export const runQuery = (id: string | undefined) =>
  queryOptions({
    queryKey: ['kb-runs', 'one', id],
    queryFn: () => readRun(id ?? ''),
    enabled: id !== undefined,
    // A missing row does not end the looking, since the id can be known before the row is written.
    // Only a run that was found and has ended does.
    refetchInterval: ({ state }) => (state.data && !isRunning(state.data) ? false : untilNextLook),
  })

/** Where pages of the wiki come from, with the last run. */
export const sourceQuery = (workspaceId: string, source: string | undefined) =>
  queryOptions({
    queryKey: ['kb-runs', workspaceId, 'source', source],
    queryFn: async (): Promise<ImportRun | null> => {
      const { data } = await backendClient
        .from('kb_ingest_jobs')
        .select(columns)
        .match({ workspace_id: workspaceId, source })
        .order('created_at', { ascending: false })
        .limit(1)
        .throwOnError()
      // No run is null, because a query function may not give undefined.
      return data[0] ?? null
    },
    enabled: workspaceId !== '' && source !== undefined,
    // Unlike runQuery, it does not wait for a row that is not there.
    refetchInterval: ({ state }) => (state.data && isRunning(state.data) ? 2 * untilNextLook : false),
  })
