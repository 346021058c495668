/*
 * Lists queued changes, each row with its label, its state and, if refused, the means to settle
 * it. The rows know nothing of the queues: retry, discard and putBack come along on each Change,
 * which hides whether a write or a file lies behind it. A waiting row shows its time and no
 * buttons, a refused one its reason in red.
 */
import { useMutation } from '@tanstack/react-query'
import { FileUp, PencilLine } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { writeMoment } from '~/shared/ui/times'
import type { Change } from './changes'

/**
 * A refused change without a stated refusal is taken as one that ran out of tries. ChangeRow calls
 * this for waiting changes too, since a hook may not be called conditionally, but shows the result
 * only for refused ones.
 */
function useReason({ refusal }: Change): string {
  const { t } = useTranslation('ui-settings')
  const reasons = {
    changed: t('offline.refusedChanged', 'Somebody else has changed this. Retry replaces their version with yours'),
    gone: t('offline.refusedGone', 'The record no longer exists'),
    forbidden: t('offline.refusedForbidden', 'You don’t have the right to change this'),
    invalid: t('offline.refusedInvalid', 'The server did not accept this change'),
  }
  return refusal ? reasons[refusal] : t('offline.refusedTries', 'It could not be sent after several tries')
}

function ChangeRow({ change }: { change: Change }) {
  const { t, i18n } = useTranslation('ui-settings')
  const reason = useReason(change)
  // Wrapped in a mutation for its isPending, which keeps the button in its loading state while the
  // retry runs.
  const retry = useMutation({ mutationFn: change.retry })
  const Icon = change.kind === 'file' ? FileUp : PencilLine
  // The toast waits until the change is really gone. Undo still works after the row has vanished,
  // because putBack belongs to the change object this closure holds.
  const discard = async () => {
    await change.discard()
    showToast({
      title: t('offline.discarded', 'Change discarded'),
      action: { label: t('offline.undo', 'Undo'), onClick: () => void change.putBack() },
    })
  }
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b py-2.5 text-sm last:border-0">
      <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0 flex-1 basis-52">
        <span className="block font-medium wrap-break-word">{change.label}</span>
        <span className={change.isRefused ? 'block text-xs text-red-text' : 'tnum block text-xs text-muted-foreground'}>
          {change.isRefused ? reason : writeMoment(change.time, i18n.language)}
        </span>
        {change.words && (
          <q className="mt-1 block text-muted-foreground [overflow-wrap:anywhere] whitespace-pre-line">
            {change.words}
          </q>
        )}
      </span>
      {change.isRefused && (
        <span className="ms-auto flex gap-2">
          <Button size="sm" variant="ghost" loading={false} onClick={() => discard()}>
            {t('offline.discard', 'Discard')}
          </Button>
          <Button size="sm" loading={retry.isPending} onClick={() => retry.mutate()}>
            {t('offline.retry', 'Retry')}
          </Button>
        </span>
      )}
    </li>
  )
}

export function ChangeList({ changes }: { changes: Change[] }) {
  return (
    <ul>
      {changes.map((change) => (
        <ChangeRow key={change.id} change={change} />
      ))}
    </ul>
  )
}
