import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCreatePersonalFolder } from '~/shared/brand/assets/useBrandAssets'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = { onClose: () => void; onMade: (folderId: string) => void }

export function NewFolderDialog({ onClose, onMade }: Props) {
  const { t } = useTranslation('editor')
  const [name, setName] = useState('')
  const create = useCreatePersonalFolder({ failureTitle: t('assets.folderNotMade', 'The folder could not be made') })
  const make = () =>
    create.mutate(name.trim(), {
      onSuccess: ({ id }) => {
        onMade(id)
        onClose()
      },
    })
  return (
    <Dialog
      size="sm"
      title={t('assets.newFolderTitle', 'New Folder')}
      onClose={onClose}
      action={{
        label: t('assets.makeFolder', 'Create folder'),
        onClick: make,
        loading: create.isPending,
        disabled: !name.trim(),
      }}
    >
      <TextField
        autoFocus
        label={t('assets.folderName', 'Name')}
        maxLength={100}
        autoComplete="off"
        value={name}
        onChange={setName}
      />
    </Dialog>
  )
}
