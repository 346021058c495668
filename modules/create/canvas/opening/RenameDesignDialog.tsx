/*
 * Asks for a new name, stores it and tells the caller once the server has accepted it. The dialog
 * stays open with the typed name if storing fails, so that the person can try again.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { renameDesign } from '~/modules/create/canvas/saving/designSaving'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = { designId: string; name: string; onRenamed: (name: string) => void; onClose: () => void }

export function RenameDesignDialog({ designId, name: before, onRenamed, onClose }: Props) {
  const { t } = useTranslation('editor')
  // Starts from the name given at opening; a later change of that prop doesn't overwrite what is
  // typed.
  const [name, setName] = useState(before)
  const rename = useMutation({
    mutationFn: () => renameDesign(designId, name.trim()),
    meta: { failureTitle: t('rename.failed', 'The design could not be renamed') },
    // The caller learns the trimmed name, the same that was stored.
    onSuccess: () => {
      onRenamed(name.trim())
      onClose()
    },
  })
  const label = t('rename.action', 'Rename')
  return (
    <Dialog
      size="sm"
      title={t('rename.title', 'Rename design')}
      onClose={onClose}
      action={{ label, onClick: () => rename.mutate(), loading: rename.isPending, disabled: !name.trim() }}
    >
      <TextField label={t('rename.name', 'Name')} value={name} onChange={setName} />
    </Dialog>
  )
}
