import { comma } from '~/packages/core/languages/comma'
import { Folder, Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import { folderColorClass, type LibraryFolder } from './folders'
import { restrictionsOf, restrictionSummary } from './rules'

/** A folder in its colour. */
export const FolderMark = ({ folder }: { folder: Pick<LibraryFolder, 'color'> }) => (
  <Folder size={16} className={classes('shrink-0', folderColorClass(folder.color))} aria-hidden />
)

/** That not everybody sees a folder, or may do everything with what is in it. It says what holds. */
export function FolderLock({ folder }: { folder: LibraryFolder }) {
  const { t } = useTranslation('files')
  const rules = restrictionSummary(restrictionsOf(folder.restrictions), t).join(comma())
  if (!rules) return null
  return (
    <Tooltip text={rules}>
      <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={rules} />
    </Tooltip>
  )
}
