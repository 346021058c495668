/*
 * Draws one entry of a drive's listing: a box to choose it, an icon, the name over a line of
 * detail and, for a file, the time of change and a link out where these are known. The row keeps
 * no state: the parent passes in whether it is chosen, and hears of clicks through `onToggle` and
 * `onOpen`. Box and name are separate controls, so a folder can be ticked without being entered.
 * What `detail` says of a folder depends on `totals`, which `useDriveFolder` counts for ticked
 * folders.
 */
import { ChevronRight, ExternalLink, Folder } from 'lucide-react'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import type { DriveFile } from '~/packages/core/drives/driveFile'
import { assetTypeOf } from '~/packages/core/files/assetTypeOf'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { IconLink } from '~/shared/ui/IconLink'
import { Moment } from '~/shared/ui/Moment'
import { safeLink } from '~/shared/ui/safeLink'

export type FolderTotals = { isLoading: boolean; fileCount?: number; totalSize?: number }

type Props = {
  file: DriveFile
  canChoose: boolean
  isChosen: boolean
  /** Of a folder that was ticked. */
  totals?: FolderTotals
  onToggle: () => void
  onOpen: () => void
}

/** A file or folder of a drive. The box chooses it, and a click on a folder opens that. */
export function DrivePickerRow({ file, canChoose, isChosen, totals, onToggle, onOpen }: Props) {
  const { t, i18n } = useTranslation('common')
  const { name, isFolder, size, modifiedAt, mimeType } = file
  // A folder gets no address, and so no link at the end of its row.
  const address = isFolder ? undefined : safeLink(file.webViewUrl ?? undefined)
  const bytes = (count: number) => writeBytes(count, i18n.language)
  function detail(): string {
    // Null stands for an unknown size and leaves the line empty, while a size of 0 is still
    // written.
    if (!isFolder) return size === null ? '' : bytes(size)
    // Has to come before the next check: a first count that is pending has no `fileCount` either,
    // and would read as a plain folder.
    if (totals?.isLoading) return t('drives.calculating', 'Calculating...')
    // Covers a folder without totals and one whose count brought no answer. A `fileCount` of 0
    // gets past this and is written as a number.
    if (totals?.fileCount === undefined) return t('drives.folder', 'Folder')
    // `count` picks the wording: in English 1 gives "1 file, …" and 3 gives "3 files, …".
    return t('drives.chosen', {
      defaultValue_one: '{{count}} file, {{size}}',
      defaultValue_other: '{{count}} files, {{size}}',
      count: totals.fileCount,
      size: bytes(totals.totalSize ?? 0),
    })
  }
  const words = (
    <>
      <span className="block truncate">{name}</span>
      <span className="tnum block text-xs text-muted-foreground">{detail()}</span>
    </>
  )
  return (
    <li
      className={classes(
        'flex min-h-12 items-center gap-3 border-b text-sm last:border-0',
        isChosen && 'bg-primary-soft',
      )}
    >
      <span className="flex w-4">
        {canChoose && (
          <Checkbox
            hideLabel
            label={t('drives.choose', 'Choose {{name}}', { name })}
            value={isChosen}
            onChange={onToggle}
          />
        )}
      </span>
      {isFolder ? (
        <Folder size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
      ) : (
        <FileGlyph size={16} file={{ name, type: assetTypeOf(mimeType), metadata: { mimeType }, web_edit_url: null }} />
      )}
      {isFolder ? (
        <button type="button" onClick={onOpen} className="flex min-w-0 flex-1 items-center gap-3 py-1.5 text-start">
          <span className="min-w-0 flex-1">{words}</span>
          <ChevronRight size={16} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
        </button>
      ) : (
        <span className="min-w-0 flex-1 py-1.5">{words}</span>
      )}
      {!isFolder && modifiedAt && (
        <span className="tnum text-xs text-muted-foreground">
          <Moment value={modifiedAt} />
        </span>
      )}
      {address && (
        <IconLink
          isBeside
          size="sm"
          icon={ExternalLink}
          href={address}
          label={t('drives.openThere', 'Open {{name}} in a new tab', { name })}
        />
      )}
    </li>
  )
}
