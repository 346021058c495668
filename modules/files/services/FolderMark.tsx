import { Folder, Lock } from 'lucide-react'
import { classes } from '~/shared/ui/classes'
import { folderColorClass, type LibraryFolder } from './folders'

/** A folder in its colour. */
export const FolderMark = ({ folder }: { folder: Pick<LibraryFolder, 'color'> }) => (
  <Folder size={16} className={classes('shrink-0', folderColorClass(folder.color))} aria-hidden />
)

/** Only certain groups see what is in it. */
export const FolderLock = ({ folder, label }: { folder: LibraryFolder; label: string }) =>
  folder.is_restricted && <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={label} />
