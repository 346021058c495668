import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { timeSince } from '~/shared/ui/times'
import { useNow } from '~/shared/ui/useNow'

type Props = {
  open: boolean
  onOpenChange: (isOpen: boolean) => void
  description: string
  time: string
  /** In the number of parts. */
  change?: number
  onConfirm: () => void
}

/** Asked before an earlier state takes the place of the present one. */
export function RestoreSnapshotDialog({ open, onOpenChange, description, time, change, onConfirm }: Props) {
  const { t, i18n } = useTranslation('builder')
  const now = useNow()
  if (!open) return null
  const relativeTime = timeSince(time, now, i18n.language)
  return (
    <Dialog
      size="sm"
      title={t('restoreDialog.title', 'Restore dialog')}
      onClose={() => onOpenChange(false)}
      action={{ label: t('restoreDialog.restore', 'Restore'), danger: true, onClick: onConfirm }}
    >
      <p className="text-sm">
        “{description}” {t('restoreDialog.fromTime', 'from {{relativeTime}}', { relativeTime })}
      </p>
      {!!change && (
        <p className="text-sm text-muted-foreground">
          {t('restoreDialog.parts', 'Parts compared with the state before: {{change}}', {
            change: change > 0 ? `+${change}` : `−${-change}`,
          })}
        </p>
      )}
      <p className="text-sm text-muted-foreground">
        {t('restoreDialog.kept', 'The present pages stay in the history, and you can undo this.')}
      </p>
    </Dialog>
  )
}
