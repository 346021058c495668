import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  open: boolean
  onOpenChange: (isOpen: boolean) => void
  name: string
  onNameChange: (name: string) => void
  onConfirm: () => void
  isCreating: boolean
}

export function NewPersonalKitDialog({ open, onOpenChange, name, onNameChange, onConfirm, isCreating }: Props) {
  const { t } = useTranslation('studio')
  if (!open) return null
  return (
    <Dialog
      size="sm"
      title={t('myAssets.createPersonalBrandKit', 'New Brand Kit')}
      text={t('myAssets.nameYourKitHint', 'Give your brand kit a name to get started.')}
      // It stays until the kit is there, or could not be made.
      onClose={() => !isCreating && onOpenChange(false)}
      action={{
        label: t('brandHub.create', 'Create'),
        onClick: onConfirm,
        loading: isCreating,
        disabled: !name.trim(),
      }}
    >
      <TextField
        label={t('affiliates.name', 'Name')}
        placeholder={t('myAssets.kitNamePlaceholder', 'e.g. My Brand, Personal Identity')}
        value={name}
        onChange={onNameChange}
        disabled={isCreating}
        maxLength={200}
      />
    </Dialog>
  )
}
