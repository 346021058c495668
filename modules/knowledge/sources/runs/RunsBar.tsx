/*
 * Lists the reader's own runs that are under way or did not end well, and renders nothing when
 * there are none. runsQuery delivers the runs, runsToShow sifts them by user, age and what was
 * hidden, and RunRow draws each. Hiding a run adds its id to the persisted list, which takes it
 * out at the next render.
 */
import { useQuery } from '@tanstack/react-query'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useNow } from '~/shared/ui/useNow'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { runsToShow } from './runs'
import { runsQuery } from './runsData'
import { RunRow } from './RunRow'

/** What comes into the knowledge base at the moment, and what did not get there. */
export function RunsBar() {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const { data = [] } = useQuery(runsQuery(workspaceId))
  // Holds 51 ids at most: the last 50 and the new one. runsQuery reads no more than 50 runs.
  const [seen, see] = usePersistedState<string[]>('zorvex:seen-imports', [])
  const runs = runsToShow(data, useUserId(), seen, useNow().getTime())
  const hasFolder = runs.some(({ kind }) => kind === 'library')
  // Folder names are needed for library runs only, so without one this query does not run.
  const { data: folders = [] } = useQuery({ ...foldersQuery(workspaceId), enabled: hasFolder })
  if (runs.length === 0) return null
  // Until the folders are here, or if the folder is gone, the run is simply called Files.
  const nameOf = (source: string | null) => folders.find(({ id }) => id === source)?.name ?? t('sources.files', 'Files')
  return (
    <ul aria-label={t('sources.runs', 'Imports')} className="mx-4 mb-2 grid gap-1 md:mx-6">
      {runs.map((run) => (
        <RunRow
          key={run.id}
          run={run}
          name={run.kind === 'library' ? nameOf(run.source) : undefined}
          onForget={() => see([...seen.slice(-50), run.id])}
        />
      ))}
    </ul>
  )
}
