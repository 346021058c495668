/*
 * Lets somebody search the workspace's library, tick files and take them along as browser `File`
 * objects. The search text drives a paged query, whose files also feed the thumbnails and the copy
 * gate. Ticking goes through that gate, which may put its own dialog in place of this one. "Add"
 * then downloads what was ticked, hands over the files that could be read and closes the dialog.
 */
import { useState } from 'react'
import { downloadName, fetchFile } from '~/modules/files/services/downloads'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { useCopyGate } from '~/modules/files/services/useCopyGate'
import { SmallPicture } from '~/modules/files/services/SmallPicture'
import { useFilePictures } from '~/modules/files/services/useFilePictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSettledText } from '~/shared/records/useSettledText'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'
import { useAssetLibraryPicker } from './useAssetLibraryPicker'

type Props = {
  onFiles: (files: File[]) => void
  /** Only one is taken along. */
  isSingle?: boolean
  /** What is said where a file cannot be read. */
  failureTitle?: string
  onClose: () => void
}

/** Takes copies of files along from the library of the workspace. */
export function LibraryPicker({ onFiles, isSingle, failureTitle, onClose }: Props) {
  const { t, i18n } = useTranslation('common')
  const [search, setSearch] = useState('')
  const typing = useSettledText(search, setSearch)
  // Only the settled `search` gets here, so it is part of what the query is keyed on; the field
  // itself is fed by `typing`.
  const query = useAssetLibraryPicker(useWorkspaceId(), search)
  const pictureOf = useFilePictures(query.assets)
  const copies = useCopyGate(query.assets)
  // Holds whole file objects and not just ids, since `take` needs them for the download. It is
  // kept apart from the query, so a new search does not untick files that are no longer listed.
  const [chosen, setChosen] = useState<LibraryFile[]>([])
  const [isFetching, setFetching] = useState(false)
  const take = async () => {
    setFetching(true)
    // The downloads run side by side, and `Promise.all` keeps the order of choosing. Each one
    // catches its own error, as a single rejection would otherwise lose the whole batch: with A, B
    // and C chosen and B failing, the result is [A, undefined, C], and two files are handed on.
    const files = await Promise.all(
      chosen.map(async (file) => {
        try {
          const content = await fetchFile(file)
          // The type comes from the downloaded content and not from the library's record.
          return new File([content], downloadName(file), { type: content.type })
        } catch (error) {
          console.error('DAM file download error:', error)
          const { name } = file
          showToast({
            kind: 'error',
            title: failureTitle ?? t('i18n.failedToImportFile', 'Failed to import {{name}}', { name }),
          })
          // Marks the gap that the filter below takes out.
          return undefined
        }
      }),
    )
    const found = files.filter((file) => file !== undefined)
    setFetching(false)
    // `onFiles` is never called with an empty list. The dialog closes in either case, and the
    // toasts have already named what failed.
    if (found.length > 0) onFiles(found)
    onClose()
  }
  // Unticking is immediate, but ticking has to pass the copy gate first. Files are compared by
  // reference, so this expects the same objects that the list was drawn from.
  const toggle = (file: LibraryFile) => {
    if (chosen.includes(file)) return setChosen(chosen.filter((one) => one !== file))
    // The gate may call back later, so the update builds on the choice as it is by then. With
    // `isSingle` a new file replaces the old one: after A, ticking B leaves [B] instead of [A, B].
    void copies.attempt(file, () => setChosen((before) => (isSingle ? [file] : [...before, file])))
  }
  // Whoever has to ask for an approval comes back to what they have chosen.
  if (copies.dialog) return copies.dialog
  return (
    <Dialog
      title={t('drives.fromLibrary', 'From Files')}
      onClose={onClose}
      action={{
        label: t('drives.add', 'Add'),
        onClick: () => void take(),
        loading: isFetching,
        disabled: chosen.length === 0,
      }}
    >
      <SearchField label={t('drives.search', 'Search files')} {...typing} />
      <div className="mt-2 h-80 overflow-y-auto">
        <QueryView
          query={query}
          size="panel"
          errorTitle={t('drives.libraryFailed', 'Files could not be loaded')}
          empty={<p className="py-6 text-sm text-subtle-foreground">{t('drives.noneFound', 'No files found')}</p>}
        >
          {(files) => (
            <>
              <ul>
                {files.map((file) => {
                  // A reason disables both the box and the name, and is shown below the name to
                  // explain why.
                  const reason = copies.reasonAgainst(file)
                  return (
                    <li key={file.id} className="flex min-h-12 items-center gap-3 border-b text-sm last:border-0">
                      <Checkbox
                        hideLabel
                        label={t('drives.choose', 'Choose {{name}}', { name: file.name })}
                        disabled={reason !== undefined}
                        value={chosen.includes(file)}
                        onChange={() => toggle(file)}
                      />
                      <SmallPicture file={file} picture={pictureOf(file)} />
                      <button
                        type="button"
                        disabled={reason !== undefined}
                        onClick={() => toggle(file)}
                        className="min-w-0 flex-1 text-start"
                      >
                        <span className={classes('block truncate', reason && 'text-muted-foreground')}>
                          {file.name}
                        </span>
                        {reason && <span className="block truncate text-xs text-muted-foreground">{reason}</span>}
                      </button>
                      <span className="tnum text-xs text-muted-foreground">
                        {file.size !== null && writeBytes(file.size, i18n.language)}
                      </span>
                    </li>
                  )
                })}
              </ul>
              {query.hasNextPage && (
                <Button
                  size="sm"
                  variant="ghost"
                  loading={query.isFetchingNextPage}
                  onClick={() => void query.fetchNextPage()}
                >
                  {t('drives.more', 'Show more')}
                </Button>
              )}
            </>
          )}
        </QueryView>
      </div>
    </Dialog>
  )
}
