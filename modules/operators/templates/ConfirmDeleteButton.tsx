import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { id: string; label: string; busy: boolean; onDelete: (id: string) => void }

/** Asks in its own place before something is deleted. */
export function ConfirmDeleteButton({ id, label, busy, onDelete }: Props) {
  const { t } = useTranslation('papers')
  const [isAsking, setAsking] = useState(false)
  if (!isAsking) {
    return (
      <span className="[&_svg]:text-red-text">
        <IconButton size="sm" icon={Trash2} label={label} onClick={() => setAsking(true)} />
      </span>
    )
  }
  return (
    <span className="flex gap-1">
      <Button autoFocus size="xs" variant="danger" disabled={busy} onClick={() => onDelete(id)}>
        {t('console.confirm', 'Confirm')}
      </Button>
      <Button size="xs" variant="ghost" onClick={() => setAsking(false)}>
        {t('common:cancel', 'Cancel')}
      </Button>
    </span>
  )
}
