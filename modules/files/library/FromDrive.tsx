import { useSearchParams } from 'react-router'
import { isDrive } from '~/modules/files/services/drives/driveNames'
import { useImportNews } from '~/modules/files/services/drives/useImportNews'
import type { DroppedFile } from '~/modules/files/services/upload/droppedFiles'
import { promptPart } from '~/packages/core/boot/promptPart'

const DriveImportDialog = promptPart(() =>
  import('~/modules/files/services/drives/DriveImportDialog').then((file) => file.DriveImportDialog),
)

/** Which drive is open stands in the address, so that whoever agrees there comes back to it. */
export function useOpenDrive(): [drive: string | null, open: (drive: string | null) => void] {
  const [params, setParams] = useSearchParams()
  const open = (drive: string | null) =>
    setParams(
      (before) => {
        if (drive) before.set('from', drive)
        else before.delete('from')
        return before
      },
      { replace: true },
    )
  return [params.get('from'), open]
}

type Props = { folderId: string | null; onFiles: (files: DroppedFile[]) => void }

/** Brings files from a drive into the folder that is open. */
export function FromDrive({ folderId, onFiles }: Props) {
  const [drive, open] = useOpenDrive()
  const tellImported = useImportNews()
  if (!isDrive(drive)) return null
  return (
    <DriveImportDialog
      drive={drive}
      into={{
        folderId,
        add(files) {
          onFiles(files)
          void tellImported(files.map(({ file }) => file))
        },
      }}
      onClose={() => open(null)}
    />
  )
}
