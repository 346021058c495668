import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { timeSince } from '~/shared/ui/times'
import { useNow } from '~/shared/ui/useNow'
import { formatHistoryAge } from './formatHistoryAge'

type Props = {
  open: boolean
  onOpenChange: (isOpen: boolean) => void
  description: string
  time: string
  /** How many parts more it has than the present pages. */
  change?: number
  onConfirm: () => void
}

/** Asked before an earlier state takes the place of the present one. */
export function RestoreSnapshotDialog({ open, onOpenChange, description, time, change, onConfirm }: Props) {
  const { t, i18n } = useTranslation('builder')
  const now = useNow()
  if (!open) return null
  const isFresh = now.getTime() - Date.parse(time) < 60_000
  const relativeTime = isFresh ? formatHistoryAge(time, t) : timeSince(time, now, i18n.language)
  return (
    <Dialog
      size="sm"
      title={t('restoreDialog.title', 'Restore to this version?')}
      onClose={() => onOpenChange(false)}
      action={{ label: t('restoreDialog.restore', 'Restore'), danger: true, onClick: onConfirm }}
    >
      <p className="text-sm">
        {t('restoreDialog.fromTime', '“{{description}}” from {{relativeTime}}', { description, relativeTime })}
      </p>
      {!!change && (
        <p className="text-sm text-muted-foreground">
          {change > 0
            ? t('restoreDialog.deltaAdd', 'This will add {{count}} components compared to current.', {
                count: change,
                defaultValue_one: 'This will add {{count}} component compared to current.',
              })
            : t('restoreDialog.deltaRemove', 'This will remove {{count}} components compared to current.', {
                count: -change,
                defaultValue_one: 'This will remove {{count}} component compared to current.',
              })}
        </p>
      )}
      <p className="text-sm text-muted-foreground">
        {t('restoreDialog.kept', 'The present pages stay in the history, and you can undo this.')}
      </p>
    </Dialog>
  )
}
