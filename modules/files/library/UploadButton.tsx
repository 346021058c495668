import { Camera, FolderUp, Lock, Upload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { driveEntries } from '~/modules/files/services/drives/driveEntries'
import { chosenFiles, type DroppedFile } from '~/modules/files/services/upload/droppedFiles'
import { useMissingRight } from '~/modules/files/services/useMissingRight'
import { Button } from '~/shared/ui/Button'
import { SplitButton } from '~/shared/ui/SplitButton'
import { useOpenDrive } from './FromDrive'

type Choice = { webkitdirectory?: boolean; accept?: string; capture?: string }

function choose(options: Choice, onFiles: (files: DroppedFile[]) => void) {
  const input = document.createElement('input')
  const { capture, ...others } = options
  Object.assign(input, { type: 'file', multiple: !capture, ...others })
  if (capture) input.setAttribute('capture', capture)
  input.addEventListener('change', () => onFiles(chosenFiles(input.files ?? [])))
  input.click()
}

type Props = {
  onFiles: (files: DroppedFile[]) => void
  /** Closed to the person, who learns why. */
  isLocked: boolean
}

/** Files, a folder, a photo taken now, or what lies on a drive. */
export function UploadButton({ onFiles, isLocked }: Props) {
  const { t } = useTranslation('files')
  const tellOfRight = useMissingRight()
  const [, openDrive] = useOpenDrive()
  const hasCamera = matchMedia('(pointer: coarse)').matches
  if (isLocked) {
    return (
      <Button icon={Lock} aria-disabled onClick={tellOfRight}>
        {t('upload', 'Upload')}
      </Button>
    )
  }
  return (
    <SplitButton
      variant="primary"
      icon={Upload}
      onClick={() => choose({}, onFiles)}
      entries={[
        {
          label: t('uploadFolder', 'Folder'),
          icon: FolderUp,
          onSelect: () => choose({ webkitdirectory: true }, onFiles),
        },
        hasCamera && {
          label: t('takePhoto', 'Take a photo'),
          icon: Camera,
          onSelect: () => choose({ accept: 'image/*', capture: 'environment' }, onFiles),
        },
        'line',
        ...driveEntries(openDrive),
      ]}
    >
      {t('upload', 'Upload')}
    </SplitButton>
  )
}
