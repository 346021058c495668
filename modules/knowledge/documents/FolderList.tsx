/*
 * Lists the folders of one level as links, each with its document count and a lock if access is
 * limited. Without parentId it shows the top level, headed by an entry for all documents; with one
 * it shows that folder's direct children.
 */
import { ChevronRight, Folder, Library, Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { CountBadge } from '~/shared/ui/CountBadge'
import { classes } from '~/shared/ui/classes'
import { allDocuments, folderAddress } from './address'
import { useFolders } from './useFolders'

/** The folders at the top, or those in another one: without the panel this is the way to them. */
export function FolderList({ parentId }: { parentId?: string }) {
  const { t } = useTranslation('kb')
  const { folders, totals, limited, total } = useFolders()
  // Needed to recognise folders whose parent is not in the list, for instance because it was not
  // delivered to this person.
  const known = new Set(folders.map(({ id }) => id))
  // An unknown parent counts as none, so such a folder moves to the top instead of being
  // unreachable. Take A without a parent, B in A, and C in an unlisted X: the top level shows A
  // and C, and parentId A shows B.
  const rows = folders
    .filter(({ parent_folder_id: parent }) => (parent && known.has(parent) ? parent : undefined) === parentId)
    .map(({ id, name }) => ({ id, name, icon: Folder, count: totals.get(id) ?? 0 }))
  // Applies to the top level too: with no folders, the entry for all documents is not shown alone.
  if (rows.length === 0) return null
  const all = { id: allDocuments, name: t('all', 'All documents'), icon: Library, count: total }
  // Inside a folder the list takes at most two fifths of the height, leaving room for the
  // documents below it; at the top it fills the space.
  return (
    <ul
      aria-label={t('folders', 'Folders')}
      className={classes('divide-y overflow-y-auto border-t', parentId ? 'max-h-2/5 shrink-0' : 'min-h-0 flex-1')}
    >
      {[...(parentId ? [] : [all]), ...rows].map(({ id, name, icon: Icon, count }) => (
        <li key={id}>
          <Link
            to={folderAddress(id)}
            className="ring-inset-focus flex h-13 items-center gap-3 px-4 text-base active:bg-pressed"
          >
            <Icon size={18} className="shrink-0 text-subtle-foreground" aria-hidden />
            <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
            {limited.has(id) && (
              <Lock size={14} className="text-subtle-foreground" aria-label={t('limited', 'For certain people')} />
            )}
            <CountBadge count={count} />
            <ChevronRight size={16} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
          </Link>
        </li>
      ))}
    </ul>
  )
}
