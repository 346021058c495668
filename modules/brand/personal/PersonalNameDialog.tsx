import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  title: string
  action: string
  /** The present one, where it changes. */
  name?: string
  isSaving: boolean
  onSave: (name: string) => void
  onClose: () => void
}

/** Names a folder or a kit. */
export function PersonalNameDialog({ title, action, name = '', isSaving, onSave, onClose }: Props) {
  const { t } = useTranslation('brand')
  const form = useForm({ name }, (values) => ({
    name: !values.name.trim() && t('personal.nameMissing', 'Enter a name'),
  }))
  return (
    <Dialog
      size="sm"
      title={title}
      onClose={onClose}
      action={{ label: action, loading: isSaving, onClick: () => form.check() && onSave(form.values.name.trim()) }}
    >
      <TextField {...form.field('name')} label={t('name', 'Name')} required maxLength={200} />
    </Dialog>
  )
}
