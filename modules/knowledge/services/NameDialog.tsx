/*
 * Shows a small dialog with one text field and hands the trimmed name to the caller's onSave. It
 * closes once that promise is fulfilled; a rejection keeps it open with the typed words, and the
 * reason stands at the field.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  title: string
  action: string
  name?: string
  onSave: (name: string) => Promise<unknown>
  onClose: () => void
}

/** Asks what a document or a folder is to be called. */
export function NameDialog({ title, action, name: before = '', onSave, onClose }: Props) {
  const { t } = useTranslation('kb')
  // The given name only fills the field at first; a change of the prop while the dialog is open
  // does not reach it.
  const [name, setName] = useState(before)
  const save = useMutation({ mutationFn: onSave, onSuccess: onClose, meta: { tellsFailure: true } })
  const problem = save.isError ? reasonOf(save.error) : undefined
  return (
    <Dialog
      size="sm"
      title={title}
      onClose={onClose}
      action={{
        label: action,
        loading: save.isPending,
        disabled: !name.trim(),
        onClick: () => save.mutate(name.trim()),
      }}
    >
      <TextField label={t('name', 'Name')} required value={name} onChange={setName} problem={problem} />
    </Dialog>
  )
}
