/*
 * Asks for confirmation before the current run is stopped. While stopping is under way, both
 * buttons are disabled and requests to close are ignored, so the dialog cannot vanish halfway and
 * the stop cannot be sent twice from here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'

/**
 * The caller owns `open`. Confirming only calls `onConfirm` and does not close the dialog, so the
 * caller must set `open` to false once the stop is done.
 */
type Props = { open: boolean; onOpenChange: (open: boolean) => void; onConfirm: () => void; isStopping: boolean }

/** Asks before a run is stopped, and stays until it is. */
export function StopMigrationDialog({ open, onOpenChange, onConfirm, isStopping }: Props) {
  const { t } = useTranslation('admin')
  return (
    <Dialog
      size="sm"
      isOpen={open}
      title={t('migration.stopAsk', 'Stop Migration?')}
      text={t(
        'migration.stopText',
        'Are you sure you want to stop the current migration? This will mark the run as failed and you can resume from the last cursor position later.',
      )}
      onClose={() => !isStopping && onOpenChange(false)}
      footer={
        <span className="ms-auto flex gap-2">
          <Button variant="ghost" disabled={isStopping} onClick={() => onOpenChange(false)}>
            {t('common:cancel', 'Cancel')}
          </Button>
          <Button variant="danger" disabled={isStopping} loading={isStopping} onClick={onConfirm}>
            {isStopping ? t('migration.stopping', 'Stopping...') : t('migration.stop', 'Stop Migration')}
          </Button>
        </span>
      }
    />
  )
}
