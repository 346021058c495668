import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { registerSecurityKey } from '~/modules/auth/services/secondFactor/securityKey'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

type Props = { onClose: () => void; onChange: () => void }

export function AddSecurityKey({ onClose, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  const [name, setName] = useState('')
  const add = useMutation({
    mutationFn: () => registerSecurityKey(name.trim()),
    meta: { tellsFailure: true },
    onSuccess: () => {
      showToast({ title: t('security.keyAdded', 'Signing in now asks for your key') })
      onChange()
      onClose()
    },
  })
  return (
    <Dialog
      size="sm"
      title={t('security.addKey', 'Add security key')}
      text={t('security.keyText', 'A key that you plug in or hold to your phone, or a passkey of this device.')}
      onClose={onClose}
      action={{
        label: t('security.goOn', 'Continue'),
        onClick: () => add.mutate(),
        loading: add.isPending,
        disabled: !name.trim(),
      }}
    >
      <TextField
        label={t('security.factorName', 'Name')}
        help={t('security.factorNameHelp', 'So that you can recognize it')}
        placeholder={t('security.keyNameSample', 'Key ring')}
        value={name}
        onChange={setName}
        problem={add.error?.message}
      />
    </Dialog>
  )
}
