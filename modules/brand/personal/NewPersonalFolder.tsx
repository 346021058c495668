import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCreatePersonalFolder } from '~/shared/brand/assets/useBrandAssets'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

export function NewPersonalFolder({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('brand')
  const create = useCreatePersonalFolder({
    failureTitle: t('personal.folderNotCreated', 'The folder could not be created'),
  })
  const { values, field, check } = useForm({ name: '' }, ({ name }) => ({
    name: !name.trim() && t('personal.folderNameMissing', 'Give the folder a name'),
  }))
  return (
    <Dialog
      size="sm"
      title={t('personal.newFolder', 'New folder')}
      onClose={onClose}
      action={{
        label: t('personal.createFolder', 'Create folder'),
        loading: create.isPending,
        onClick: () => check() && create.mutate(values.name.trim(), { onSuccess: onClose }),
      }}
    >
      <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
    </Dialog>
  )
}
