/*
 * Lets one shared folder be chosen and starts an ingest of it into the open folder of documents.
 * The folders come from a query whose loading, error and empty states QueryView handles; personal
 * ones are filtered out before the choice. Once the ingest is accepted the dialog closes, and the
 * run is then followed through the lists that are read anew.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useKbIngest } from '~/modules/files/services/knowledgeData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FolderChoice } from '~/shared/ui/FolderChoice'
import { QueryView } from '~/shared/ui/QueryView'

/** Has a folder of the library read, with all that lies in it. The files stay there. */
export function LibraryDialog({ folderId, onClose }: { folderId: string | null; onClose: () => void }) {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const folders = useQuery(foldersQuery(useWorkspaceId()))
  // Import stays disabled while this is null, so the empty string that begin falls back to is
  // there for the type and is not sent from the button.
  const [chosen, choose] = useState<string | null>(null)
  const { ingest } = useKbIngest()
  const begin = () =>
    ingest.mutate(
      { folderId: chosen ?? '', intoFolderId: folderId },
      {
        // Neither list is waited for, so the dialog closes at once. After a failure it stays open
        // with the choice kept.
        onSuccess: () => {
          for (const list of ['kb-runs', 'kb-folder-docs']) void queryClient.invalidateQueries({ queryKey: [list] })
          onClose()
        },
      },
    )
  return (
    <Dialog
      size="sm"
      title={t('sources.libraryTitle', 'Import a folder from Files')}
      text={t(
        'sources.libraryText',
        'Everybody, and the AI, can then find what is in its files. They stay where they are.',
      )}
      onClose={onClose}
      action={{ label: t('sources.import', 'Import'), disabled: !chosen, loading: ingest.isPending, onClick: begin }}
    >
      <QueryView
        query={folders}
        size="panel"
        errorTitle={t('sources.foldersFailed', 'The folders could not be loaded')}
        empty={<EmptyState size="panel" title={t('sources.noFolders', 'There are no folders in Files yet')} />}
      >
        {(found) => (
          // What is a person's own stays theirs.
          <FolderChoice folders={found.filter(({ is_personal }) => !is_personal)} chosen={chosen} onChoose={choose} />
        )}
      </QueryView>
    </Dialog>
  )
}
