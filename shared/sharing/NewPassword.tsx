import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  isSaving: boolean
  onSave: (password: string) => void
  onCancel: () => void
}

/** Takes the password that a link for people outside gets from now on. */
export function NewPassword({ isSaving, onSave, onCancel }: Props) {
  const { t } = useTranslation('sharing')
  const [password, setPassword] = useState('')
  return (
    <div className="flex items-end gap-2">
      <div className="min-w-0 flex-1">
        <TextField
          label={t('links.newPassword', 'New password')}
          autoComplete="off"
          maxLength={72}
          value={password}
          onChange={setPassword}
        />
      </div>
      <Button variant="ghost" onClick={onCancel}>
        {t('common:cancel', 'Cancel')}
      </Button>
      <Button variant="primary" disabled={!password} loading={isSaving} onClick={() => onSave(password)}>
        {t('links.savePassword', 'Save password')}
      </Button>
    </div>
  )
}
