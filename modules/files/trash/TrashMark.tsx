import { Folder, Trash2 } from 'lucide-react'
import { FolderMark } from '~/modules/files/services/FolderMark'
import type { TrashItem } from './trashData'
import { isFolder, trashKinds } from './trashKinds'

/** The picture of something deleted, or the sign of its kind. */
export function TrashMark({ item, picture }: { item: TrashItem; picture: string | undefined }) {
  const Icon = isFolder(item) ? Folder : (trashKinds[item.entity_type]?.icon ?? Trash2)
  const { color } = item.metadata
  return (
    <span className="flex size-7 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted">
      {picture ? (
        <img src={picture} alt="" className="size-full object-cover" />
      ) : item.entity_type === 'folder' ? (
        <FolderMark folder={{ color: typeof color === 'string' ? color : null }} />
      ) : (
        <Icon size={16} className="text-subtle-foreground" aria-hidden />
      )}
    </span>
  )
}
