/*
 * Analyses files from the browser page itself: it works out which files are in scope, records a
 * run row, sends the files one at a time to the `ai-organize` function and writes the counts back
 * after each. A request to stop reaches the loop through the module's `cancelled` set, filled
 * either directly on this page or from the status read back from the row. The hook wraps this loop
 * in a mutation that turns the outcome into a toast and refreshes the lists of runs and
 * suggestions, whether or not it succeeded.
 */
import { queryOptions, useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { changeRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { filesLeft, outcomeWords, type AnalysisRun, type RunOutcome } from './analysisRuns'

/** The last analyses, by whomever. */
export const runsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['analysis-runs', workspaceId],
    queryFn: async ({ signal }): Promise<AnalysisRun[]> => {
      const rows = backendClient.from('analysis_runs').select().eq('workspace_id', workspaceId)
      // Newest first and no more than five, so an older run drops out of the list as new ones are
      // added.
      return (await rows.order('created_at', { ascending: false }).limit(5).abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
  })

/** Runs of this page that somebody has stopped: each ends before its next file. */
const cancelled = new Set<string>()
const pause = 500
const byUser = 'Cancelled by user'

type Scope = { folderId?: string | null; assetIds?: string[] }

/**
 * Chosen ids win over a folder, even when the list is empty. Otherwise the database picks the
 * files, and a null folder is sent as undefined, which leaves the folder out of the request.
 */
async function filesOf(workspaceId: string, { folderId, assetIds }: Scope): Promise<string[]> {
  if (assetIds) return assetIds
  const scope = { p_workspace_id: workspaceId, p_folder_id: folderId ?? undefined }
  return (await backendClient.rpc('get_assets_to_analyse', scope).throwOnError()).data.map(({ id }) => id)
}

/** Has one file after the other looked at, and writes down how far it is, so that colleagues see it, too. */
async function analyse(workspaceId: string, scope: Scope, queryClient: QueryClient): Promise<RunOutcome> {
  const assetIds = await filesOf(workspaceId, scope)
  const outcome = { totalAssets: assetIds.length, processed: 0, failures: 0, suggestionsCreated: 0 }
  if (assetIds.length === 0) return { ...outcome, cancelled: false }
  // Making the id here means the loop, the progress updates and the stop check all know it without
  // reading the inserted row back.
  const runId = crypto.randomUUID()
  // The ids are stored in the order in which the loop walks them, and `filesLeft` depends on that:
  // with 10 ids, 3 processed and 1 failed, it skips the first 4 and leaves 6.
  await backendClient
    .from('analysis_runs')
    .insert({
      id: runId,
      workspace_id: workspaceId,
      folder_id: scope.folderId,
      total_assets: assetIds.length,
      asset_ids: assetIds,
    })
    .throwOnError()
  void queryClient.invalidateQueries({ queryKey: ['analysis-runs'] })
  const progress = () => ({
    processed_assets: outcome.processed,
    failed_assets: outcome.failures,
    suggestions_created: outcome.suggestionsCreated,
  })
  for (const assetId of assetIds) {
    if (cancelled.has(runId)) break
    try {
      const answer = await callFunction('ai-organize', { assetId, workspaceId, runId, runType: 'manual' })
      outcome.processed++
      outcome.suggestionsCreated += answer.suggestionsCreated ?? 0
      // The wait sits inside the `try`, so it follows only a file that succeeded; after a failure
      // the loop moves on at once.
      await new Promise((resolve) => setTimeout(resolve, pause))
    } catch (error) {
      console.warn('Error analyzing asset:', assetId, error)
      outcome.failures++
    }
    // Only counts are written, so a status of `cancelled` set elsewhere survives and comes back in
    // the selected row. Without a returned row the loop simply carries on.
    const { data } = await backendClient.from('analysis_runs').update(progress()).eq('id', runId).select('status')
    // Colleagues may stop it, too.
    if (data?.[0]?.status === 'cancelled') cancelled.add(runId)
    void queryClient.invalidateQueries({ queryKey: ['analysis-runs'] })
  }
  // `delete` both tells whether the run was stopped and clears its id, so a stop that arrives
  // during the last file still counts as cancelled.
  const isCancelled = cancelled.delete(runId)
  const end = isCancelled
    ? { status: 'cancelled', error_message: byUser }
    : { status: 'completed', error_message: null }
  await changeRow('analysis_runs', runId, { ...progress(), ...end, completed_at: new Date().toISOString() })
  return { ...outcome, cancelled: isCancelled }
}

/** Starts analyses of a folder, of the whole library or of chosen files, and stops them. They go on while one is on other pages. */
export function useAnalysis() {
  const { t } = useTranslation('tidy')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const start = useMutation({
    mutationFn: (scope: Scope) => analyse(workspaceId, scope, queryClient),
    onSuccess: (outcome, { assetIds }) => {
      const words = outcomeWords(outcome, !assetIds, (key, english, values) => t(key, english, values))
      if (words) showToast({ title: words.title, text: words.text, kind: words.isFailure ? 'error' : undefined })
    },
    onSettled: () => {
      for (const list of ['ai-suggestions', 'analysis-runs']) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('run.notStarted', 'The analysis could not be started') },
  })
  const cancelAnalysisRun = async (runId: string) => {
    // The set comes first, before the request, so a loop on this page ends even if the update
    // below fails.
    cancelled.add(runId)
    const end = { status: 'cancelled', completed_at: new Date().toISOString(), error_message: byUser }
    queryClient.setQueryData(runsQuery(workspaceId).queryKey, (runs) =>
      runs?.map((run) => (run.id === runId ? { ...run, ...end } : run)),
    )
    // Matching on `running` keeps a late stop from overwriting a run that has already ended.
    const { error } = await backendClient.from('analysis_runs').update(end).match({ id: runId, status: 'running' })
    if (error) console.warn('[analysis-runs] cancel update failed:', error.message)
  }
  return {
    // This starts a new run with the remaining ids. A run without stored ids yields undefined
    // here, so its folder is looked up afresh.
    goOn: (run: AnalysisRun) => start.mutate({ folderId: run.folder_id, assetIds: filesLeft(run) }),
    runFolderAnalysis: (folderId: string | null) => start.mutate({ folderId }),
    analyzeSelectedAssets: (assetIds: string[]) => start.mutate({ assetIds }),
    isRunning: start.isPending,
    cancelAnalysisRun,
  }
}
