import { holdsWords } from '~/shared/ui/optionSearch'
import { Folder } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { treeIndent } from './treeIndent'

export type FolderRow = { id: string; parent_id?: string | null; name: string }

type Props = {
  items: FolderRow[]
  parentId?: string | null
  depth?: number
  /** What is searched for, in lower case. */
  q?: string
  /** The folder that is being moved: it cannot go into itself. */
  currentId?: string
  /** Where the moved thing lies already. */
  placeId?: string | null
  /** Folders to which the person may add nothing. */
  isClosed?: (id: string) => boolean
  selected?: string | null
  onSelect: (id: string) => void
}

/** The rows of a picker that moves something into a folder. */
export function FolderTreeRows({
  items,
  parentId = null,
  depth = 0,
  q = '',
  currentId,
  placeId,
  isClosed,
  selected,
  onSelect,
}: Props) {
  const { t } = useTranslation('common')
  const here = items.filter((folder) => (folder.parent_id ?? null) === parentId && holdsWords(folder.name, q))
  return here.map(({ id, name }) => (
    <div key={id} className={classes(id === currentId && 'opacity-50')}>
      <button
        type="button"
        disabled={id === currentId || id === placeId || isClosed?.(id)}
        aria-pressed={id === selected}
        onClick={() => onSelect(id)}
        style={{ paddingInlineStart: 8 + treeIndent(depth) }}
        className="ring-inset-focus flex h-8 w-full items-center gap-2 rounded-sm pe-2 text-start text-sm enabled:hover:bg-hover aria-pressed:bg-primary-soft aria-pressed:text-primary-text pointer-coarse:h-11"
      >
        <Folder size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
        <span className={classes('min-w-0 truncate-name', (id === placeId || isClosed?.(id)) && 'opacity-50')}>
          {name}
        </span>
        {id === placeId && (
          <span className="shrink-0 text-subtle-foreground">{t('folderSelector.current', '(current)')}</span>
        )}
      </button>
      {/* What lies in the moved folder moves with it and is no place for it either. */}
      {id !== currentId && (
        <FolderTreeRows
          items={items}
          parentId={id}
          depth={depth + 1}
          q={q}
          currentId={currentId}
          placeId={placeId}
          isClosed={isClosed}
          selected={selected}
          onSelect={onSelect}
        />
      )}
    </div>
  ))
}
