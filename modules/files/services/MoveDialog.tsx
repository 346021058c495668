import { holdsWords } from '~/shared/ui/optionSearch'
import { useQuery } from '@tanstack/react-query'
import { Files } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFolderRights } from '~/packages/core/people/useFolderRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderChoice } from '~/shared/ui/FolderChoice'
import { SearchField } from '~/shared/ui/SearchField'
import { foldersQuery } from './foldersData'

type Props = {
  title: string
  /** What is done there, if nothing moves. */
  action?: string
  /** What the place outside of all folders is called, if not "Files". */
  top?: string
  /** The folder that moves: it is no place for itself. */
  movingFolder?: string
  /** Where all of it lies already; null at the top. */
  place?: string | null
  onMove: (folderId: string | null) => void
  onClose: () => void
}

/** Asks for a folder to move something into. */
export function MoveDialog({ title, action, top, movingFolder, place, onMove, onClose }: Props) {
  const { t } = useTranslation('files')
  const { data: folders = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const rightsIn = useFolderRights()
  const [search, setSearch] = useState('')
  const [chosen, setChosen] = useState<string | null>()
  const q = search.trim().toLowerCase()
  const found = folders.filter(({ name }) => holdsWords(name, q))
  return (
    <Dialog
      size="sm"
      title={title}
      onClose={onClose}
      action={{
        label: action ?? t('move', 'Move'),
        disabled: chosen === undefined,
        onClick: () => {
          onMove(chosen ?? null)
          onClose()
        },
      }}
    >
      <SearchField label={t('searchFolders', 'Search folders')} value={search} onChange={setSearch} />
      <div className="mt-3">
        <FolderChoice
          // What a search finds stands in one list, wherever it lies.
          folders={q ? found.map((folder) => ({ ...folder, parent_id: null })) : folders}
          top={q ? undefined : { name: top ?? t('nav:files', 'Files'), icon: Files }}
          chosen={chosen}
          onChoose={setChosen}
          movingId={movingFolder}
          placeId={place}
          isClosed={(id) => rightsIn(id)?.canEdit === false}
        />
      </div>
    </Dialog>
  )
}
