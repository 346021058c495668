import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useSearchParams } from 'react-router'
import { FolderLock, FolderMark } from '~/modules/files/services/FolderMark'
import { folderPath, totalCounts } from '~/modules/files/services/folders'
import { foldersQuery, useAssetCounts } from '~/modules/files/services/foldersData'
import { folderAddress } from '~/modules/files/services/libraryFile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { classes } from '~/shared/ui/classes'
import { FoldMark } from '~/shared/ui/FoldMark'
import { CountBadge } from '~/shared/ui/CountBadge'
import { treeRows } from '~/shared/ui/treeRows'

/** The folders that the team shares, below the entry "Files". */
export function FolderTree() {
  const { t } = useTranslation('files')
  const { data = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const folders = data.filter((folder) => !folder.is_personal)
  const totals = totalCounts(folders, useAssetCounts().folderCounts)
  const open = useSearchParams()[0].get('folder') ?? undefined
  /** What the person has opened and closed; the way to the open folder is open by itself. */
  const [toggled, setToggled] = useState<Record<string, boolean>>({})
  const way = folderPath(folders, open).map(({ id }) => id)
  const openIds = new Set(folders.map(({ id }) => id).filter((id) => toggled[id] ?? way.includes(id)))
  const known = new Map(folders.map((folder) => [folder.id, folder]))
  const rows = treeRows(
    folders.map(({ id, name, parent_id }) => ({ id, label: name, parentId: parent_id })),
    openIds,
  )
  return (
    <ul aria-label={t('folders', 'Folders')}>
      {rows.map(({ item: { id, label }, depth, isOpen }) => {
        const folder = known.get(id)
        return (
          folder && (
            <li key={id} className="relative">
              <Link
                to={folderAddress(id)}
                aria-current={id === open ? 'page' : undefined}
                style={{ paddingInlineStart: 26 + depth * 18 }}
                className={classes(
                  'flex h-8 items-center gap-2 rounded-md pe-2 text-sm pointer-coarse:h-11',
                  id === open
                    ? 'bg-primary-soft font-medium text-foreground'
                    : 'text-sidebar-foreground hover:bg-hover',
                )}
              >
                <FolderMark folder={folder} />
                <span className="min-w-0 flex-1 truncate">{label}</span>
                <FolderLock folder={folder} label={t('limited', 'Only for certain groups')} />
                <CountBadge count={totals.get(id) ?? 0} />
              </Link>
              {isOpen !== undefined && (
                <button
                  type="button"
                  aria-label={
                    isOpen
                      ? t('fold', 'Close {{name}}', { name: label })
                      : t('unfold', 'Open {{name}}', { name: label })
                  }
                  aria-expanded={isOpen}
                  onClick={() => setToggled({ ...toggled, [id]: !isOpen })}
                  style={{ insetInlineStart: 4 + depth * 18 }}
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
