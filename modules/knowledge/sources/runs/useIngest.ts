/*
 * Follows a run to its end and tells the reader how it went. followRun turns the stored state into
 * a result or an error; useIngestNews takes either one, reads the affected lists anew and shows a
 * toast. Callers join the two as a mutation and its callbacks, as useIngestAgain does.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { isRunning } from './runs'
import { readRun } from './runsData'

export type Ingested = { pagesCreated: number; truncated: boolean; isRunning?: boolean }

/** Waits for the end of a run that goes on by itself. */
export async function followRun(id: string): Promise<Ingested> {
  // Each round has one of three outcomes: undefined after a failed read, which means another try
  // in a second; null when the row is missing, which ends it; or a run. There is no limit on the
  // rounds.
  for (;;) {
    // Without a connection it is looked for again.
    // oxlint-disable-next-line no-await-in-loop -- it looks again and again
    const run = await readRun(id).catch(() => undefined)
    if (run === null) throw new Error('This analysis no longer exists')
    // readRun has already put the reason into the reader's language. Without one the message is
    // empty.
    if (run?.status === 'failed') throw new Error(run.error ?? undefined)
    // A partial run ends here too, as a success with the pages that did come over.
    if (run && !isRunning(run)) return { pagesCreated: run.done ?? 0, truncated: run.is_truncated === true }
    // oxlint-disable-next-line no-await-in-loop
    await new Promise((resolve) => setTimeout(resolve, 1000))
  }
}

/** What is told and read anew once pages have come over, or have not. */
export function useIngestNews() {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const refresh = () => {
    const lists = [
      'knowledge-documents',
      'rag-indexed-documents',
      'kb-folder-docs',
      'pages',
      'knowledge-folders',
      'kb-runs',
    ]
    // Not waited for, so the toast does not depend on how fast the lists load.
    for (const list of lists) void queryClient.invalidateQueries({ queryKey: [list] })
    void queryClient.invalidateQueries({ queryKey: ['hub-ai-settings', workspaceId] })
  }
  return {
    refresh,
    tellEnd({ pagesCreated, truncated, isRunning: goesOn }: Ingested) {
      refresh()
      // The run has only been started, so there is no count to tell yet.
      if (goesOn) return
      const done = t('website.ingested', {
        defaultValue_one: 'Ingested {{count}} page into the knowledge base',
        defaultValue_other: 'Ingested {{count}} pages into the knowledge base',
        count: pagesCreated,
      })
      const more = t('website.truncated', ' — stopped early on the crawl time limit, re-run to pick up more pages')
      // The longer text for a run that ran out of time stays for eight seconds.
      showToast({ title: truncated ? done + more : done, duration: truncated ? 8000 : undefined })
    },
    tellFailure(error: unknown, otherwise: string) {
      refresh()
      showToast({ kind: 'error', title: reasonOf(error, otherwise) })
    },
  }
}
