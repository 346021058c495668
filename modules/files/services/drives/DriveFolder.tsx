import { ChevronRight, Folder } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { assetTypeOf } from '~/packages/core/files/assetTypeOf'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import type { DriveFile } from '~/packages/core/drives/driveFile'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import type { useDriveFolder } from './useDriveFolder'

type Props = {
  drive: ReturnType<typeof useDriveFolder>
  name: string
  /** Whole folders can be chosen, too. */
  takesFolders: boolean
}

/** What lies in one folder of a drive, to be chosen or opened. */
export function DriveFolder({ drive, name, takesFolders }: Props) {
  const { t, i18n } = useTranslation('common')
  const { path, list, files, folders, open, toggleFile, toggleDriveFolderSelection } = drive
  const rowOf = (file: DriveFile) => {
    const { id, isFolder, size, modifiedAt, mimeType } = file
    const chosen = isFolder ? folders : files
    return (
      <li key={id} className="flex min-h-11 items-center gap-3 border-b text-sm last:border-0">
        <span className="flex w-4">
          {(!isFolder || takesFolders) && (
            <Checkbox
              hideLabel
              label={t('drives.choose', 'Choose {{name}}', { name: file.name })}
              value={chosen.some((one) => one.id === id)}
              onChange={() => (isFolder ? toggleDriveFolderSelection(file) : toggleFile(file))}
            />
          )}
        </span>
        {isFolder ? (
          <Folder size={16} className="text-subtle-foreground" aria-hidden />
        ) : (
          <FileGlyph
            size={16}
            file={{ name: file.name, type: assetTypeOf(mimeType), metadata: { mimeType }, web_edit_url: null }}
          />
        )}
        <button
          type="button"
          onClick={() => (isFolder ? open(file) : toggleFile(file))}
          className="min-w-0 flex-1 truncate py-2 text-start"
        >
          {file.name}
        </button>
        {isFolder ? (
          <ChevronRight size={16} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
        ) : (
          <span className="tnum flex gap-3 text-xs text-muted-foreground">
            {size !== null && writeBytes(size, i18n.language)}
            {modifiedAt && <Moment value={modifiedAt} />}
          </span>
        )}
      </li>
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
          empty={<p className="py-6 text-sm text-subtle-foreground">{t('drives.empty', 'Nothing lies in here')}</p>}
        >
          {(entries) => (
            <>
              <ul>{entries.map(rowOf)}</ul>
              {list.hasNextPage && (
                <Button
                  size="sm"
                  variant="ghost"
                  loading={list.isFetchingNextPage}
                  onClick={() => void list.fetchNextPage()}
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
