import type { Database } from '~/packages/db/database.types'

export type AnalysisRun = Database['public']['Tables']['analysis_runs']['Row']
export type RunOutcome = {
  cancelled: boolean
  totalAssets: number
  processed: number
  failures: number
  suggestionsCreated: number
}

const quietFor = 2 * 60_000

/** Without progress for two minutes the page that did the work is gone. */
export function runState({ status, updated_at }: Pick<AnalysisRun, 'status' | 'updated_at'>, now: Date) {
  return status === 'running' && now.getTime() - Date.parse(updated_at) > quietFor ? 'stopped' : status
}

/** The files of a run that nobody has looked at yet. One from before they were kept knows at most its folder. */
export const filesLeft = ({ asset_ids, processed_assets, failed_assets }: AnalysisRun): string[] | undefined =>
  asset_ids?.slice(processed_assets + failed_assets)

export const canGoOn = (run: AnalysisRun): boolean => Boolean(filesLeft(run)?.length ?? run.folder_id)

type Words = { title: string; text: string; isFailure?: boolean }
type Say = (key: string, english: string, values?: Record<string, number>) => string

/** How a run ended, in words; nothing for one that somebody stopped. */
export function outcomeWords(outcome: RunOutcome, isFolder: boolean, t: Say): Words | undefined {
  const { cancelled, totalAssets, processed, failures, suggestionsCreated } = outcome
  if (cancelled) return undefined
  if (totalAssets === 0)
    return {
      title: t('tidy:run.nothing', 'Nothing to analyze'),
      text: t(
        'tidy:run.nothingText',
        'No eligible items were found in the selected scope. AI Insights currently analyzes DAM assets — add some assets to this workspace first, or pick a different folder.',
      ),
    }
  if (processed === 0)
    return {
      title: t('tidy:run.failed', 'Analysis failed'),
      text: t(
        'tidy:run.failedText',
        'All {{failures}} items failed to analyze. The AI service may be unavailable — please try again in a moment.',
        { failures },
      ),
      isFailure: true,
    }
  const counts = { processed, total: totalAssets, created: suggestionsCreated, failures }
  const done = t('tidy:run.done', 'Analyzed {{processed}} of {{total}} assets, created {{created}} suggestions', counts)
  return {
    title: isFolder
      ? t('tidy:i18n.batchAnalysisComplete', 'Batch analysis complete')
      : t('tidy:i18n.analysisComplete', 'Analysis complete'),
    text: failures > 0 ? done + t('tidy:run.someFailed', ' ({{failures}} failed)', counts) : done,
  }
}
