import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'

type Props = {
  open: boolean
  onClose: () => void
  onConfirm: (dontAskAgain: boolean) => void
  title: string
  description: string
  confirmLabel: string
  /** Holds "true" once the person wants to be asked no more, until the browser is closed. */
  sessionStorageKey: string
}

export function TemplateConfirmDialog(props: Props) {
  const { open, onClose, onConfirm, title, description, confirmLabel, sessionStorageKey } = props
  const { t } = useTranslation('common')
  const [isLast, setLast] = useState(false)
  if (!open) return null
  const confirm = () => {
    if (isLast) sessionStorage.setItem(sessionStorageKey, 'true')
    onConfirm(isLast)
  }
  return (
    <Dialog
      size="sm"
      title={title}
      text={description}
      onClose={onClose}
      action={{ label: confirmLabel, onClick: confirm }}
    >
      <Checkbox
        label={t('templateConfirmDialog.dontAskAgainSession', "Don't ask again this session")}
        value={isLast}
        onChange={setLast}
      />
    </Dialog>
  )
}
