/*
 * Lists the Word files of the current workspace and imports the one that is clicked. The query
 * fetches the list once and the search narrows it in the browser. A click passes through the copy
 * gate, then a mutation reads the file's content, wraps it in a File and hands it to importFile,
 * which closes the dialog on success. While the gate has a dialog of its own to show, that one
 * takes the place of the list.
 */
import { holdsWords } from '~/shared/ui/optionSearch'
import { useMutation, useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useImportFile } from '~/modules/exchange/services/importing/useImportFile'
import { fileColumns, type LibraryFile } from '~/modules/files/services/libraryFile'
import { useCopyGate } from '~/modules/files/services/useCopyGate'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Day } from '~/shared/ui/Day'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'

/**
 * Since the search runs only over the fetched rows, a file beyond the 500 most recently updated
 * ones cannot be found here either.
 */
const most = 500

/**
 * One shared array stands in until the query has data. A literal [] in the component would be a
 * new object at each render and look like a change to any hook that compares by reference.
 */
const none: LibraryFile[] = []

/**
 * A file counts as Word by either its name or its stored type: "Letter.DOCX" matches through the
 * case-insensitive name, and a file named just "Letter" matches if its mimeType ends in
 * wordprocessingml.document. throwOnError turns a failed request into a rejection, which is what
 * brings the query into its error state.
 */
async function wordFilesIn(workspaceId: string): Promise<LibraryFile[]> {
  const { data } = await backendClient
    .rpc('files_outside_trash', { p_workspace_id: workspaceId })
    .select(fileColumns)
    .or('name.ilike.*.docx,metadata->>mimeType.like.*wordprocessingml.document')
    .order('updated_at', { ascending: false })
    .limit(most)
    .throwOnError()
  return data
}

/** The Word files of the library. The chosen one becomes a document of its own and opens. */
export function LibraryImportDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  // The search text lives in this component, above the early return for the gate's dialog, so it
  // is still there when the list comes back.
  const [search, setSearch] = useState('')
  // The workspace is part of the key, so lists of different workspaces are cached apart. With a
  // staleTime of 0 a cached list may show first, but opening the dialog again fetches it anew.
  const query = useQuery({
    queryKey: ['library-word-files', workspaceId],
    queryFn: () => wordFilesIn(workspaceId),
    staleTime: 0,
  })
  const copies = useCopyGate(query.data ?? none)
  const { importFile, isImporting } = useImportFile()
  // The mutation covers only the reading. importFile is called without being awaited, so isPending
  // can end while the import still runs; the rows therefore check isImporting as well. If anything
  // fails, onClose is not called and the list stays open.
  const { mutate, isPending } = useMutation({
    // The reader module is loaded on the first import, not with the ribbon. A file deleted since
    // the list was fetched comes back empty, and throwing makes that a failure of the mutation.
    mutationFn: async (id: string) => {
      const { readLibraryImport } = await import('~/modules/files/services/readLibraryImport')
      const found = await readLibraryImport(id)
      if (!found) throw new Error('This file no longer exists')
      importFile(new File([found.data], found.name, { type: found.type }), { onSuccess: onClose })
    },
    meta: { failureTitle: t('library.notRead', 'The file could not be taken from the library') },
  })
  const words = search.trim().toLocaleLowerCase()
  // Whoever has to ask for an approval comes back to the list.
  if (copies.dialog) return copies.dialog
  return (
    <Dialog title={t('library.import', 'Import from the library')} onClose={onClose}>
      <SearchField label={t('library.search', 'Search Word files')} value={search} onChange={setSearch} />
      <div className="mt-3 h-96 overflow-y-auto">
        <QueryView
          query={query}
          errorTitle={t('library.failed', 'The library could not be loaded')}
          skeleton={<Skeleton rows={6} />}
        >
          {(files) => {
            const found = files.filter(({ name }) => holdsWords(name, words))
            // An empty result has two causes with different messages: words were typed and nothing
            // matched, or the library holds no Word files. Typing only spaces counts as no words,
            // thanks to the trim above.
            if (!found.length)
              return (
                <EmptyState
                  size="panel"
                  icon={FileText}
                  title={
                    words
                      ? t('library.noMatch', 'No Word files match')
                      : t('library.none', 'There are no Word files in the library')
                  }
                />
              )
            return (
              <ul>
                {found.map((file) => {
                  // Undefined means that nothing speaks against copying. Otherwise the reason
                  // disables the row and is shown under the file name, so the user sees why it
                  // cannot be chosen.
                  const reason = copies.reasonAgainst(file)
                  return (
                    <li key={file.id}>
                      <button
                        type="button"
                        disabled={isPending || isImporting || reason !== undefined}
                        onClick={() => void copies.attempt(file, () => mutate(file.id))}
                        className="ring-inset-focus flex min-h-11 w-full items-center gap-3 rounded-md px-2 text-start hover:bg-hover disabled:opacity-50"
                      >
                        <FileText size={16} className="shrink-0 text-muted-foreground" aria-hidden />
                        <span className="min-w-0 flex-1">
                          <span className="block truncate text-sm font-medium">{file.name}</span>
                          {reason && <span className="block truncate text-xs text-muted-foreground">{reason}</span>}
                        </span>
                        <span className="text-xs text-muted-foreground">
                          <Day value={file.updated_at} />
                        </span>
                      </button>
                    </li>
                  )
                })}
              </ul>
            )
          }}
        </QueryView>
      </div>
    </Dialog>
  )
}
