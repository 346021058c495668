/*
 * Shows brand folders as an indented tree of checkboxes and reports the new selection as a list of
 * ids. The selection belongs to the caller: a click goes through toggledFolder, and the result
 * comes back as items. A flat list of folders is turned into rows by following parent ids, and the
 * same ids tell whether a folder is already covered by a chosen one above it.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AssetFolder } from '~/shared/brand/assets/BrandAssetsClient'
import { toggledFolder } from '~/shared/drawing/permissions/ruleChoices'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { treeIndent } from '~/shared/ui/treeIndent'

type Props = {
  hint: string
  folders: AssetFolder[]
  /** Ids of folders, or "all". */
  items: string[]
  /**
   * Gets the complete new selection, not just the folder that was clicked.
   */
  onChange: (items: string[]) => void
  disabled?: boolean
}

/** The folders in the order of their tree, each with how deep it lies. */
function rowsOf(
  folders: AssetFolder[],
  parentId: string | null = null,
  depth = 0,
): (AssetFolder & { depth: number })[] {
  // Each folder is followed at once by all that lies in it, and siblings keep the order of the
  // input. With A, B and A1 inside A, the rows are A at 0, A1 at 1 and B at 0.
  return folders
    .filter((folder) => folder.parent_id === parentId)
    .flatMap((folder) => [{ ...folder, depth }, ...rowsOf(folders, folder.id, depth + 1)])
}

/** Brand folders from which people may take something. */
export function FolderPicker({ hint, folders, items, onChange, disabled }: Props) {
  const { t } = useTranslation('rules')
  if (folders.length === 0) {
    return (
      <p className="text-xs text-muted-foreground">
        {t('templatePermissions.background.noFolders', 'No brand image folders available')}
      </p>
    )
  }
  // Climbs from a folder to the root until a chosen id turns up. Rows pass their parent, not
  // themselves: with A chosen, B in A and C in B, the row of C asks for B, then finds A and shows
  // as mixed, while A itself shows as checked. A parent that isn't in the list ends the climb with
  // false.
  const isWithin = (id: string | null): boolean =>
    id !== null && (items.includes(id) || isWithin(folders.find((folder) => folder.id === id)?.parent_id ?? null))
  const isAll = items.includes('all')
  return (
    <fieldset disabled={disabled} className={classes('min-w-0', disabled && 'pointer-events-none opacity-50')}>
      <legend className="pb-2 text-xs text-muted-foreground">{hint}</legend>
      <div className="grid max-h-48 gap-2 overflow-y-auto p-0.5">
        <Checkbox
          label={t('folders.all', 'All folders')}
          value={isAll}
          onChange={() => onChange(toggledFolder(items, 'all', folders))}
        />
        {rowsOf(folders).map(({ id, name, depth, parent_id }) => (
          <div key={id} style={{ paddingInlineStart: treeIndent(depth) }} className="flex min-w-0">
            <Checkbox
              label={name}
              // What lies in a chosen folder belongs to it.
              value={isAll || isWithin(parent_id) ? 'mixed' : items.includes(id)}
              onChange={() => onChange(toggledFolder(items, id, folders))}
            />
          </div>
        ))}
      </div>
    </fieldset>
  )
}
