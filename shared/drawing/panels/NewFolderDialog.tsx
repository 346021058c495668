import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCreatePersonalFolder } from '~/shared/brand/assets/useBrandAssets'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** For what it is made: it stands among others of that class. */
  assetClass: string
  parentId?: string
  onClose: () => void
  onMade?: (folderId: string) => void
}

export function NewFolderDialog({ assetClass, parentId, onClose, onMade }: Props) {
  const { t } = useTranslation('editor')
  const [name, setName] = useState('')
  const create = useCreatePersonalFolder({
    failureTitle: t('common:i18n.failedToCreateFolder', 'Failed to create folder'),
  })
  const make = () =>
    create.mutate(
      { name: name.trim(), parentId, assetClass },
      {
        onSuccess: ({ id }) => {
          onMade?.(id)
          showToast({ title: t('common:i18n.folderCreated', 'Folder created') })
          onClose()
        },
      },
    )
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
