/*
 * Draws one folder of a drive as a trail of parent folders above a scrolling list of entries. It
 * holds no state of its own: the path, the loaded pages and the selection live in the object from
 * `useDriveFolder`, and clicks are passed back to it. The caller therefore keeps the selection
 * when another folder is opened.
 */
import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DriveFile } from '~/packages/core/drives/driveFile'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { DrivePickerRow } from './DrivePickerRow'
import type { useDriveFolder } from './useDriveFolder'

type Props = {
  drive: ReturnType<typeof useDriveFolder>
  /**
   * Label for the top of the drive, which has no folder entry of its own in the path.
   */
  name: string
  /** Whole folders can be chosen, too. */
  takesFolders: boolean
}

/** What lies in one folder of a drive, to be chosen or opened. */
export function DriveFolder({ drive, name, takesFolders }: Props) {
  const { t } = useTranslation('common')
  const { path, list, files, folders, open, totalsOf, toggleFile, toggleDriveFolderSelection } = drive
  // Files and folders are kept in two selections, so a row first picks the list it belongs to.
  // Chosen entries are compared by id, so an entry that was loaded again as a new object still
  // shows as chosen. A folder can be opened even where it cannot be chosen.
  const rowOf = (file: DriveFile) => {
    const chosen = file.isFolder ? folders : files
    return (
      <DrivePickerRow
        key={file.id}
        file={file}
        canChoose={!file.isFolder || takesFolders}
        isChosen={chosen.some(({ id }) => id === file.id)}
        totals={totalsOf(file.id)}
        onToggle={() => (file.isFolder ? toggleDriveFolderSelection(file) : toggleFile(file))}
        onOpen={() => open(file)}
      />
    )
  }
  return (
    <>
      <nav aria-label={t('drives.path', 'Folders above')} className="flex flex-wrap items-center gap-0.5 py-1">
        {[undefined, ...path].map((folder, index) => (
          <span key={folder?.id ?? ''} className="flex items-center">
            {index > 0 && <ChevronRight size={14} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />}
            <Button size="sm" variant="ghost" onClick={() => open(folder)}>
              {folder?.name ?? name}
            </Button>
          </span>
        ))}
      </nav>
      <div className="h-80 overflow-y-auto">
        <QueryView
          query={list}
          size="panel"
          errorTitle={t('drives.failed', 'This folder could not be read')}
          empty={<p className="py-6 text-sm text-subtle-foreground">{t('drives.empty', 'This folder is empty')}</p>}
        >
          {(entries) => (
            <>
              <ul>{entries.map(rowOf)}</ul>
              {list.hasNextPage && (
                <Button
                  size="sm"
                  variant="ghost"
                  loading={list.isFetchingNextPage}
                  onClick={() => list.fetchNextPage()}
                >
                  {t('drives.more', 'Show more')}
                </Button>
              )}
            </>
          )}
        </QueryView>
      </div>
    </>
  )
}
