import { Images, Laptop, Plus } from 'lucide-react'
import { useState } from 'react'
import { driveEntries } from '~/modules/files/services/drives/driveEntries'
import { promptPart } from '~/packages/core/boot/promptPart'
import type { DriveType } from '~/packages/core/drives/driveFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'

const DriveImportDialog = promptPart(() =>
  import('~/modules/files/services/drives/DriveImportDialog').then((file) => file.DriveImportDialog),
)
const LibraryPicker = promptPart(() =>
  import('~/modules/files/services/drives/LibraryPicker').then((file) => file.LibraryPicker),
)

type Props = { onDevice: () => void; onFiles: (files: File[]) => void }

/** Where files of a message come from. */
export function AddFiles({ onDevice, onFiles }: Props) {
  const { t } = useTranslation('chat')
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  const [source, setSource] = useState<DriveType | 'library'>()
  const close = () => setSource(undefined)
  return (
    <>
      <DropdownMenu
        trigger={<IconButton icon={Plus} size="sm" label={t('addFiles', 'Add files')} />}
        entries={[
          { label: t('fromDevice', 'From this device'), icon: Laptop, onSelect: onDevice },
          hasLibrary && {
            label: t('common:drives.fromLibrary', 'From Files'),
            icon: Images,
            onSelect: () => setSource('library'),
          },
          'line',
          ...driveEntries(setSource),
        ]}
      />
      {source === 'library' && <LibraryPicker onFiles={onFiles} onClose={close} />}
      {source && source !== 'library' && <DriveImportDialog drive={source} onFiles={onFiles} onClose={close} />}
    </>
  )
}
