/*
 * Asks for better names for the given files and renames those that stay ticked. The folders are
 * loaded first, because their names are passed on as context for the suggestions. Every proposal
 * starts out chosen; unticking puts its id into left, and the button's count and the rename both
 * work from what remains. All renames go out as one change.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { SmallPicture } from '~/modules/files/services/SmallPicture'
import { useFilePictures } from '~/modules/files/services/useFilePictures'
import { useAiRename } from '~/modules/files/services/naming/useAiRename'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'

type Props = { files: LibraryFile[]; onClose: () => void; onDone: () => void }

/** Proper names in place of "IMG_2041.jpg", of which somebody takes those that fit. */
export function SuggestNames({ files, onClose, onDone }: Props) {
  const { t } = useTranslation('files')
  const { suggest } = useAiRename()
  const { change } = useFileChanges()
  // Holds the ids of the proposals that somebody unticked. Keeping the exceptions means that new
  // proposals are ticked without any setup once the answer arrives.
  const [left, setLeft] = useState<string[]>([])
  const { data: folders } = useQuery(foldersQuery(files[0]?.workspace_id ?? ''))
  const folderOf = (file: LibraryFile) => folders?.find(({ id }) => id === file.folder_id)?.name
  // Collects folder names, with undefined for a file whose folder is not found. If all files lie
  // in "Trip", the context is "Trip". With "Trip" and "Office", or when no folder is found, it is
  // the general word for files.
  const places = new Set(files.map(folderOf))
  const context = (places.size === 1 && [...places][0]) || t('nav:files', 'Files')
  const pictureOf = useFilePictures(files)
  // The key holds only the file ids, so the query has to wait for the folders: a run without their
  // names would be kept, as it never goes stale. Closing the dialog drops the answer.
  const query = useQuery({
    queryKey: ['suggested-names', files.map(({ id }) => id)],
    // Numeric order puts IMG_9 before IMG_10, and toSorted leaves the files prop untouched. The
    // signal is passed on so that a request nobody waits for any more can be cancelled.
    queryFn: ({ signal }) =>
      suggest(
        // Photos of a day stand in the order in which they were taken.
        files
          .toSorted((a, b) => a.name.localeCompare(b.name, undefined, { numeric: true }))
          .map((file) => ({ ...file, mimeType: storedFile(file).mimeType, folder: folderOf(file) })),
        { context, signal },
      ),
    enabled: folders !== undefined,
    staleTime: Infinity,
    gcTime: 0,
  })
  // Empty until the answer is there, which also keeps the rename button disabled.
  const chosen = (query.data ?? []).filter(({ id }) => !left.includes(id))
  const rename = () =>
    change.mutate(
      {
        changes: chosen.map(({ id, suggestion }) => ({ id, name: suggestion })),
        title: t('names.renamed', {
          defaultValue_one: 'File renamed',
          defaultValue_other: '{{count}} files renamed',
          count: chosen.length,
        }),
      },
      {
        // Dismissing the dialog calls onClose alone, while a successful rename calls onDone as
        // well. After a failure neither runs, so the ticks are kept for another try.
        onSuccess: () => {
          onClose()
          onDone()
        },
      },
    )
  return (
    <Dialog
      title={t('names.title', 'Suggested names')}
      onClose={onClose}
      action={{
        label: t('names.rename', {
          defaultValue_one: 'Rename {{count}} file',
          defaultValue_other: 'Rename {{count}} files',
          count: chosen.length,
        }),
        onClick: rename,
        loading: change.isPending,
        disabled: chosen.length === 0,
      }}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('names.failed', 'No names could be suggested. Try again in a moment.')}
        empty={
          <p className="text-sm text-subtle-foreground">{t('names.none', 'These files have good names already')}</p>
        }
      >
        {(proposals) => (
          <ul className="max-h-96 overflow-y-auto">
            {proposals.map(({ id, original, suggestion }) => {
              // Proposals carry only the id of their file, so the file is looked up for its
              // picture. Without a match the row still shows its names.
              const file = files.find((one) => one.id === id)
              return (
                <li key={id} className="flex items-center gap-3 border-b py-2 last:border-0">
                  <span className="min-w-0 flex-1 wrap-anywhere">
                    <Checkbox
                      label={suggestion}
                      help={original}
                      value={!left.includes(id)}
                      onChange={(isWanted) => setLeft(isWanted ? left.filter((one) => one !== id) : [...left, id])}
                    />
                  </span>
                  {file && <SmallPicture file={file} picture={pictureOf(file)} />}
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
