/*
 * Starts an import that runs on the server and follows it by polling its job record. `start` sends
 * the folders and stores the job's id, which switches the polling on; once the status is final,
 * polling stops and `tell` refreshes the affected lists, shows a toast and calls `onEnd`.
 * `startDriveImport` can also be used alone, without following the job.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { folderQueries } from '~/modules/files/services/foldersData'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import type { DriveClient } from './driveClients'
import { driveNames } from './driveNames'

const columns = 'status, current_file, imported_files, total_files, imported_folders, failed_files, problem'

/**
 * The stored problem is translated here, so `job.problem` can be shown as it is. `single` makes a
 * missing row an error and not an empty job.
 */
async function readJob(id: string) {
  const { data } = await backendClient.from('drive_import_jobs').select(columns).eq('id', id).single().throwOnError()
  return { ...data, problem: data.problem && (await translateRefusal(data.problem)) }
}
type Job = Awaited<ReturnType<typeof readJob>>
/**
 * The column may hold something other than a list, which then counts as no names.
 */
const namesOf = ({ failed_files: names }: Job) => (Array.isArray(names) ? names.map(String) : [])
/**
 * Some failed files do not make the import a failure as long as anything came over: 0 imported
 * with 2 names has failed, 3 imported with 2 names has not.
 */
const hasFailed = (job: Job) => job.status === 'failed' || (job.imported_files === 0 && namesOf(job).length > 0)
/**
 * Whatever is neither `scanning` nor `importing` counts as final, so a further running status
 * would have to be added here or polling would stop early. Undefined means that no job has been
 * read yet.
 */
const isOver = (status?: string) => status !== undefined && !['scanning', 'importing'].includes(status)

/** A folder of the library, or one of documents. */
type Target = { targetFolderId: string | null; documentFolderId?: string | null }
const documentQueries = ['kb-folder-docs', 'kb-all-folders', 'document-folders', 'hub-ai-doc-count']

/** Lets the server bring them over, and gives back the job. */
export async function startDriveImport(
  { type: provider, connectionId }: DriveClient,
  folders: { id: string; name: string; isFile?: boolean }[],
  target: Target,
): Promise<string> {
  // The id is made on this side, so it is known without reading the server's answer.
  const jobId = crypto.randomUUID()
  await callFunction('drive-import', { action: 'start', jobId, provider, connectionId, folders, ...target })
  return jobId
}

/** Whole folders, which the server brings over: it goes on when the dialog is closed. */
export function useFolderImport(client: DriveClient, target: Target, onEnd: (hasWorked: boolean) => void) {
  const { t, i18n } = useTranslation('common')
  const queryClient = useQueryClient()
  const [jobId, setJobId] = useState<string>()
  const { data: job } = useQuery({
    queryKey: ['drive-import', jobId],
    queryFn: () => readJob(jobId ?? ''),
    enabled: jobId !== undefined,
    // Asks every 1.5 seconds until the status is final.
    refetchInterval: ({ state }) => (isOver(state.data?.status) ? false : 1500),
  })
  const tell = (done: Job) => {
    // Only a missing `documentFolderId` means the library; null still means documents.
    const lists = target.documentFolderId === undefined ? [...fileQueries, ...folderQueries] : documentQueries
    for (const list of lists) void queryClient.invalidateQueries({ queryKey: [list] })
    // A cancelled job may have brought some files over, so the lists are refreshed above, but no
    // toast appears.
    if (done.status === 'cancelled') return onEnd(true)
    const { imported_files: fileCount, imported_folders: folderCount } = done
    const names = namesOf(done)
    // At most five names are written out, to keep the toast short. Without names this is `false`,
    // which the uses below turn into no text.
    const notImported =
      names.length > 0 && t('drives.notImported', 'Not imported: {{names}}', { names: names.slice(0, 5).join(comma()) })
    if (hasFailed(done)) {
      // The connection may have ended meanwhile.
      void queryClient.invalidateQueries({ queryKey: ['omnar-connections'] })
      const title = t('i18n.folderImportFailed', 'Folder import failed')
      showToast({ kind: 'error', isBackground: true, title, text: done.problem ?? (notImported || undefined) })
      return onEnd(false)
    }
    const parts = [
      fileCount > 0 &&
        t('drives.files', {
          defaultValue_one: '{{count}} file',
          defaultValue_other: '{{count}} files',
          count: fileCount,
        }),
      folderCount > 0 &&
        t('drives.folders', {
          defaultValue_one: '{{count}} folder',
          defaultValue_other: '{{count}} folders',
          count: folderCount,
        }),
    ].filter((part) => part !== false)
    // Counts of 0 have been dropped, so 3 files and 1 folder read "3 files and 1 folder" in
    // English, and 3 files alone read "3 files".
    const combined = new Intl.ListFormat(i18n.language).format(parts)
    showToast({
      title:
        client.type === 'onedrive'
          ? t('dam:microsoftDrive.importComplete', 'Microsoft OneDrive Import Complete')
          : t('drives.importEnded', '{{service}} Import Complete', { service: driveNames[client.type] }),
      text:
        t('dam:microsoftDrive.successfullyImported', 'Successfully imported {{combined}}', { combined }) +
        (notImported ? `. ${notImported}` : ''),
      duration: 6000,
    })
    // Success ends half a second after the toast, while failure and cancelling end at once.
    setTimeout(() => onEnd(true), 500)
  }
  const status = job?.status
  // Reads the newest job without making it a dependency. The effect below hangs on the status
  // alone, so the outcome is not told again when other fields of the job change.
  const tellEnd = useEffectEvent(() => job && tell(job))
  useEffect(() => {
    if (isOver(status)) tellEnd()
  }, [status])

  return {
    /** Until the dialog closes: nobody begins the same once more. */
    isRunning: jobId !== undefined && !(job && isOver(status) && hasFailed(job)),
    job,
    start: async (folders: { id: string; name: string }[]) => {
      // Passes on id and name only, whatever else the chosen objects carry.
      const chosen = folders.map(({ id, name }) => ({ id, name }))
      // The id is set once the server has accepted the start, so polling does not look for a job
      // before that. If the start fails, nothing counts as running.
      setJobId(await startDriveImport(client, chosen, target))
    },
    cancel: async () => {
      // Comes before the id is forgotten: if the call fails, the job is still followed.
      if (jobId) await callFunction('drive-import', { action: 'cancel', jobId })
      setJobId(undefined)
    },
  }
}
