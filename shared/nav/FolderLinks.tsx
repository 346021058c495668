import { type DragEvent, type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { FoldMark } from '~/shared/ui/FoldMark'
import { idsAbove, treeRows } from '~/shared/ui/treeRows'
import { treeIndent } from '~/shared/ui/treeIndent'

export type LinkedFolder = {
  id: string
  label: string
  parentId: string | null
  href: string
  mark: ReactNode
  /** After the name, as a lock. */
  end?: ReactNode
  /** How much lies in it; nothing where it is no folder. */
  count?: number
}

type Props = {
  label: string
  folders: LinkedFolder[]
  /** The id of the open one. */
  open: string | undefined
  /** Whether something that is dragged can be dropped on a folder, and what then happens. */
  takes?: (transfer: DataTransfer) => boolean
  onDrop?: (folderId: string, transfer: DataTransfer) => void
}

/** Folders below their entry in the panel of a section, each within the one that holds it. */
export function FolderLinks({ label, folders, open, takes, onDrop }: Props) {
  const { t } = useTranslation('files')
  /** What the person has opened and closed; the way to the open folder is open by itself. */
  const [toggled, setToggled] = useState<Record<string, boolean>>({})
  const [target, setTarget] = useState<string>()
  const way = [...idsAbove(folders, open), open]
  const openIds = new Set(folders.map(({ id }) => id).filter((id) => toggled[id] ?? way.includes(id)))
  const known = new Map(folders.map((folder) => [folder.id, folder]))
  const dropOn = (id: string) => ({
    onDragOver(event: DragEvent) {
      if (!takes?.(event.dataTransfer)) return
      event.preventDefault()
      setTarget(id)
    },
    onDragLeave: () => setTarget(undefined),
    onDrop(event: DragEvent) {
      if (!takes?.(event.dataTransfer)) return
      event.preventDefault()
      setTarget(undefined)
      onDrop?.(id, event.dataTransfer)
    },
  })
  return (
    <ul aria-label={label}>
      {treeRows(folders, openIds).map(({ item: { id, label: name }, depth, isOpen }) => {
        const folder = known.get(id)
        return (
          folder && (
            <li key={id} className="relative" {...(takes && dropOn(id))}>
              <Link
                to={folder.href}
                aria-current={id === open ? 'page' : undefined}
                style={{ paddingInlineStart: 26 + treeIndent(depth, 18) }}
                className={classes(
                  'flex h-8 items-center gap-2 rounded-md pe-2 text-sm pointer-coarse:h-11',
                  id === open
                    ? 'bg-raised font-medium text-foreground shadow-sm ring-1 ring-foreground/5 [&>svg:first-child]:text-primary-text'
                    : 'text-sidebar-foreground hover:bg-hover',
                  id === target && 'bg-primary-soft outline-2 -outline-offset-2 outline-primary outline-dashed',
                )}
              >
                {folder.mark}
                <span className="min-w-0 flex-1 truncate-name">{name}</span>
                {folder.end}
                {folder.count !== undefined && <CountBadge count={folder.count} />}
              </Link>
              {isOpen !== undefined && (
                <button
                  type="button"
                  aria-label={isOpen ? t('fold', 'Close {{name}}', { name }) : t('unfold', 'Open {{name}}', { name })}
                  aria-expanded={isOpen}
                  onClick={() => setToggled({ ...toggled, [id]: !isOpen })}
                  style={{ insetInlineStart: 4 + treeIndent(depth, 18) }}
                  className="absolute inset-y-1.5 flex w-5 items-center justify-center rounded-xs text-subtle-foreground hover:bg-pressed"
                >
                  <FoldMark isOpen={isOpen} size={14} />
                </button>
              )}
            </li>
          )
        )
      })}
    </ul>
  )
}
