import { useQuery } from '@tanstack/react-query'
import { Files } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderTreeRows } from '~/shared/ui/FolderTreeRows'
import { SearchField } from '~/shared/ui/SearchField'
import { foldersQuery } from './foldersData'

type Props = {
  title: string
  /** The folder that moves: it is no place for itself. */
  movingFolder?: string
  /** Where all of it lies already; null at the top. */
  place?: string | null
  onMove: (folderId: string | null) => void
  onClose: () => void
}

/** Asks for a folder to move something into. */
export function MoveDialog({ title, movingFolder, place, onMove, onClose }: Props) {
  const { t } = useTranslation('files')
  const { data: folders = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const [search, setSearch] = useState('')
  const [chosen, setChosen] = useState<string | null>()
  const q = search.trim().toLowerCase()
  const found = folders.filter(({ name }) => name.toLowerCase().includes(q))
  return (
    <Dialog
      size="sm"
      title={title}
      onClose={onClose}
      action={{
        label: t('move', 'Move'),
        disabled: chosen === undefined,
        onClick: () => {
          onMove(chosen ?? null)
          onClose()
        },
      }}
    >
      <SearchField label={t('searchFolders', 'Search folders')} value={search} onChange={setSearch} />
      <div className="mt-3 max-h-80 min-h-40 overflow-y-auto">
        {!q && (
          <button
            type="button"
            disabled={place === null}
            aria-pressed={chosen === null}
            onClick={() => setChosen(null)}
            className="ring-inset-focus flex h-8 w-full items-center gap-2 rounded-sm px-2 text-start text-sm enabled:hover:bg-hover disabled:opacity-50 aria-pressed:bg-primary-soft aria-pressed:text-primary-text pointer-coarse:h-11"
          >
            <Files size={16} className="text-subtle-foreground" aria-hidden />
            {t('nav:files', 'Files')}
          </button>
        )}
        <FolderTreeRows
          // What a search finds stands in one list, wherever it lies.
          items={q ? found.map((folder) => ({ ...folder, parent_id: null })) : folders}
          currentId={movingFolder}
          placeId={place}
          selected={chosen}
          onSelect={setChosen}
        />
      </div>
    </Dialog>
  )
}
