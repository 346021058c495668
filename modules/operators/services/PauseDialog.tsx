/*
 * Asks for a reason and passes it on, trimmed, to the caller's onPause. The dialog holds only the
 * typed text; the request and its pending state belong to the caller.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'

type Props = {
  title: string
  /** Pauses, and is done once that has worked. */
  onPause: (reason: string) => Promise<unknown>
  isPausing: boolean
  onClose: () => void
}

/** Asks why automations are paused, which the people who made them read. */
export function PauseDialog({ title, onPause, isPausing, onClose }: Props) {
  const { t } = useTranslation('admin')
  const [reason, setReason] = useState('')
  return (
    <Dialog
      size="sm"
      title={title}
      text={t(
        'pause.text',
        'No automation starts, and those that are running stop before their next step. All of them continue when you resume.',
      )}
      onClose={onClose}
      action={{
        label: t('pause.pause', 'Pause'),
        // Closes only once the promise is fulfilled. A rejection is swallowed and leaves the
        // dialog open with the reason still typed, so onPause has to reject on failure and the
        // caller has to report it.
        onClick: () => void onPause(reason.trim()).then(onClose, () => {}),
        loading: isPausing,
      }}
    >
      <Textarea
        label={t('workspaces.reason', 'Reason')}
        help={t('pause.reasonHelp', 'Shown on the automation pages')}
        value={reason}
        onChange={setReason}
      />
    </Dialog>
  )
}
