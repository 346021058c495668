/*
 * Offers a menu of drives and opens the import dialog for the one that was picked. Files from the
 * dialog pass through `take`, which sorts out the wrong kinds before the editor gets the rest
 * through `onFiles`.
 */
import { HardDrive } from 'lucide-react'
import { useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import type { DriveType } from '~/packages/core/drives/driveFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { acceptFiles } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { showToast } from '~/shared/ui/showToast'
import { driveEntries } from './driveEntries'

/**
 * The dynamic import keeps the dialog's code apart from the button's own, and `then` picks out its
 * named export.
 */
const DriveImportDialog = promptPart(() => import('./DriveImportDialog').then((file) => file.DriveImportDialog))

type Props = { accept: string; onFiles: (files: File[]) => void }

/** Takes files of the right kind from a drive, wherever an editor takes them from the device. */
export function FromDriveButton({ accept, onFiles }: Props) {
  const { t } = useTranslation('common')
  // Doubles as the open state: the dialog is there exactly while a drive is set, and closing it
  // clears the drive.
  const [drive, setDrive] = useState<DriveType>()
  const take = (files: File[]) => {
    const { accepted, refused } = acceptFiles(files, { accept, multiple: true })
    for (const { name } of refused)
      showToast({ kind: 'error', title: t('fileKindRefused', '{{name}} is another kind of file', { name }) })
    // When everything was refused the editor hears nothing, so `onFiles` can count on at least one
    // file.
    if (accepted.length > 0) onFiles(accepted)
  }
  return (
    <>
      <DropdownMenu
        trigger={
          <Button size="sm" variant="ghost" icon={HardDrive}>
            {t('drives.fromDrive', 'From a drive')}
          </Button>
        }
        entries={driveEntries(setDrive)}
      />
      {drive && <DriveImportDialog drive={drive} onFiles={take} onClose={() => setDrive(undefined)} />}
    </>
  )
}
