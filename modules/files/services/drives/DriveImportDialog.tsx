/*
 * Lets a person pick files or folders from a connected drive and hands them to whoever opened the
 * dialog. Google Drive goes through Google's own picker, other drives through a folder view, and
 * both pass chosen files to the same `take`. With a library, files go to its queue or, when too
 * large for the page, to an import on the server; otherwise they are downloaded here and given to
 * `onFiles`. Folders are imported separately as a job. A shared phase decides whether the dialog
 * is visible, may be closed and may disconnect.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mostThroughPage, type DriveFile, type DriveType } from '~/packages/core/drives/driveFile'
import type { DroppedFile } from '~/modules/files/services/upload/droppedFiles'
import { failureText } from '~/shared/notices/showFailure'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextLink } from '~/shared/ui/TextLink'
import { DownloadProgress } from './DownloadProgress'
import { DriveConnection } from './DriveConnection'
import { driveClient, waitingFile, type DriveClient } from './driveClients'
import { DriveFolder } from './DriveFolder'
import { driveNames } from './driveNames'
import { GooglePicking } from './GooglePicking'
import { useDriveDownloads } from './useDriveDownloads'
import { useDriveFolder } from './useDriveFolder'
import { startDriveImport, useFolderImport } from './useFolderImport'

/** A library takes whole folders, too, and lets its queue fetch the files that were chosen. */
type Library = { folderId: string | null; add: (files: DroppedFile[]) => void }

/** The knowledge base takes whole folders, too. */
type Documents = { documentFolderId: string | null }

/**
 * Either `onFiles` or `into` is given, not both. The undefined members let a check of `into` tell
 * the compiler that `onFiles` exists in the other case.
 */
type Props = {
  drive: DriveType
  onClose: () => void
} & (
  | { onFiles: (files: File[]) => void; documents?: Documents; into?: undefined }
  | { into: Library; onFiles?: undefined; documents?: undefined }
)

type Chosen = Pick<DriveFile, 'id' | 'name'> & Partial<Pick<DriveFile, 'mimeType' | 'size'>>

/** Which of them the server has to bring over by itself. Google's dialog tells no sizes. */
async function largeAmong(client: DriveClient, chosen: Chosen[]): Promise<Chosen[]> {
  // A size already known, even 0, saves the request for metadata; only a missing one is asked for.
  const sizeOf = async ({ id, size }: Chosen) => size ?? (await client.getFileMetadata(id)).size
  // The queue says of one that cannot be fetched why.
  const sizes = await Promise.all(chosen.map((file) => sizeOf(file).catch(() => null)))
  // A size that stayed unknown counts as 0, so that file goes to the queue. A file of exactly
  // `mostThroughPage` does, too, since only larger ones are held back.
  return chosen.filter((_, index) => (sizes[index] ?? 0) > mostThroughPage)
}

/**
 * Files that are taken along at once pass through the dialog, which has to stay open; folders go on without it. While Google's
 * own dialog is open, this one makes way: it would keep clicks and keys to itself.
 */
type Phase = 'choosing' | 'at google' | 'fetching' | 'background'

/** Brings files over from a person's drive, wherever files are taken in. */
export function DriveImportDialog({ drive, onFiles, documents, into, onClose }: Props) {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const [phase, setPhase] = useState<Phase>('choosing')
  const downloads = useDriveDownloads()
  const name = driveNames[drive]
  const isGoogle = drive === 'google-drive'
  const tellThatItGoesOn = () =>
    showToast({
      kind: 'info',
      title: t('i18n.importContinuesInBackground', 'Import continues in background'),
      text: t('dam:microsoftDrive.filesWillAppear', 'Files will appear as they are imported.'),
      duration: 4000,
    })
  // Closing is ignored while files are being downloaded, because they still have to reach
  // `onFiles`. A folder job carries on by itself, so there the person is only told so.
  const close = () => {
    if (phase === 'fetching') return
    if (phase === 'background') tellThatItGoesOn()
    onClose()
  }
  /** Says whether any of them came. */
  const take = async (client: DriveClient, chosen: Chosen[]): Promise<boolean> => {
    if (into) {
      // Each file takes one of two ways. Of three files with one above the limit, two are queued
      // at once and the third is named in an import on the server.
      const large = await largeAmong(client, chosen)
      const others = chosen.filter((file) => !large.includes(file))
      if (others.length > 0) into.add(others.map((file) => waitingFile(client, file)))
      if (large.length > 0) {
        try {
          await startDriveImport(
            client,
            large.map(({ id, name: called }) => ({ id, name: called, isFile: true })),
            { targetFolderId: into.folderId },
          )
          tellThatItGoesOn()
        } catch (error) {
          const names = large.map((file) => file.name).join(comma())
          const title = t('i18n.failedToImportFile', 'Failed to import {{name}}', { name: names })
          showToast({ kind: 'error', title, text: failureText(error) })
          // The queued files are already on their way, so a failed server import counts as a
          // failure of the whole only if there were no others.
          return others.length > 0
        }
      }
      return chosen.length > 0
    }
    // From here until the downloads end the dialog cannot be closed and the drive cannot be
    // disconnected. The phase goes back before the files are handed over, so the caller's handler
    // is free to close it.
    setPhase('fetching')
    const files = await downloads.fetchFiles(client, chosen)
    setPhase('choosing')
    if (files.length > 0) onFiles(files)
    return files.length > 0
  }
  // Marks the stored connections as stale. The client receives this as a callback.
  const checkConnection = () => void queryClient.invalidateQueries({ queryKey: ['omnar-connections'] })
  return (
    <Dialog
      title={
        isGoogle
          ? t('googleDrivePicker.title', 'Import from Google Drive')
          : t('drives.title', 'Import from {{service}}', { service: name })
      }
      text={
        isGoogle && into
          ? t('googleDrivePicker.pickerDescription', 'Choose files from your Google Drive to import into your DAM.')
          : undefined
      }
      isOpen={phase !== 'at google'}
      onClose={close}
      footer={
        into && (
          <TextLink isStrong size="sm" to="/settings/migration-history">
            {t('nav:migrationHistory', 'Migration History')}
          </TextLink>
        )
      }
    >
      <DriveConnection drive={drive} isBusy={phase !== 'choosing'}>
        {(connectionId) => {
          const client = driveClient(drive, connectionId, checkConnection)
          const onTake = (chosen: Chosen[]) => take(client, chosen)
          // `onClose` here is the one from the props, not `close` above, so the inner views can
          // finish without the phase check or the notice about the background.
          const props = { client, progress: downloads.progress, onTake, onPhase: setPhase, onClose }
          return isGoogle ? <GoogleFiles {...props} /> : <FolderFiles into={into} documents={documents} {...props} />
        }}
      </DriveConnection>
    </Dialog>
  )
}

type FilesProps = Pick<Props, 'onClose'> & {
  client: DriveClient
  progress: ReturnType<typeof useDriveDownloads>['progress']
  onTake: (chosen: Chosen[]) => Promise<boolean>
  onPhase: (phase: Phase) => void
}

/**
 * Switches between Google's picker and the download progress, and closes the dialog shortly after
 * something was taken. If nothing came, the dialog stays for another try.
 */
function GoogleFiles({ client, progress, onTake, onPhase, onClose }: FilesProps) {
  const take = async (chosen: Chosen[]) => {
    // Brings this dialog back before any work starts, since it is hidden while the phase is `at
    // google`.
    onPhase('choosing')
    if (await onTake(chosen)) setTimeout(onClose, 300)
  }
  return progress ? (
    <DownloadProgress {...progress} />
  ) : (
    <GooglePicking
      client={client}
      onPicking={(isPicking) => onPhase(isPicking ? 'at google' : 'choosing')}
      onChoose={(chosen) => void take(chosen)}
    />
  )
}

type FolderProps = FilesProps & { into?: Library; documents?: Documents }

/**
 * Combines the folder view with two kinds of import: chosen files go through `onTake`, chosen
 * folders through a job whose progress replaces the view while it runs.
 */
function FolderFiles({ client, progress, into, documents, onTake, onPhase, onClose }: FolderProps) {
  const { t, i18n } = useTranslation('common')
  const drive = useDriveFolder(client)
  // When the job ends, the callback makes the dialog usable again and closes it only if the job
  // worked. Without a library the target folder is null, and a document folder is added if there
  // is one.
  const folders = useFolderImport(client, { targetFolderId: into?.folderId ?? null, ...documents }, (hasWorked) => {
    onPhase('choosing')
    if (hasWorked) onClose()
  })
  const { files, folders: chosenFolders, fileCount, totalSize, isCounting } = drive
  // Files come first, then folders. With files alone the dialog closes as soon as one was taken;
  // with folders it stays open to show the job.
  const begin = async () => {
    const hasTaken = await onTake(files)
    // Dropping the files now means that a second click after a failed folder import does not take
    // them twice. The chosen folders are kept for that retry.
    drive.forgetFiles()
    if (chosenFolders.length === 0) return hasTaken && onClose()
    try {
      await folders.start(chosenFolders)
      // Set only once the job has started, so that closing from now on tells the person that the
      // import continues.
      onPhase('background')
    } catch (error) {
      const title = t('i18n.folderImportFailed', 'Folder import failed')
      showToast({ kind: 'error', title, text: failureText(error) })
    }
  }
  const { isRunning, job } = folders
  if (progress) return <DownloadProgress {...progress} />
  // Until there is a job, or while it is still scanning, no file name or total is meaningful, so
  // fixed words stand in for the title.
  if (isRunning) {
    return (
      <>
        <DownloadProgress
          name={job?.current_file ?? ''}
          words={
            !job || job.status === 'scanning'
              ? t('dam:microsoftDrive.scanningFolderStructure', 'Scanning folder structure...')
              : undefined
          }
          current={job?.imported_files ?? 0}
          total={job?.total_files ?? 0}
        />
        <Button loading={false} onClick={() => folders.cancel().then(onClose)}>
          {t('cancel', 'Cancel')}
        </Button>
      </>
    )
  }
  // Files and folders count alike, so a single chosen folder is enough to enable the import
  // button.
  const isEmpty = files.length + chosenFolders.length === 0
  return (
    <>
      <DriveFolder
        drive={drive}
        name={driveNames[client.type]}
        takesFolders={into !== undefined || documents !== undefined}
      />
      <div className="flex min-h-8 items-center gap-3 border-t pt-3">
        <output className="flex-1 text-sm text-muted-foreground">
          {!isEmpty &&
            (isCounting
              ? t('drives.counting', 'Counting files…')
              : t('drives.chosen', {
                  defaultValue_one: '{{count}} file, {{size}}',
                  defaultValue_other: '{{count}} files, {{size}}',
                  count: fileCount,
                  size: writeBytes(totalSize, i18n.language),
                }))}
        </output>
        <Button variant="primary" loading={false} disabled={isEmpty} onClick={begin}>
          {t('drives.import', 'Import')}
        </Button>
      </div>
    </>
  )
}
