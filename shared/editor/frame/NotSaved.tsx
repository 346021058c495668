import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import type { Saving } from './SavedState'

type Props = { isSlow: boolean; saving: Saving; onLeave: () => void; onStay: () => void }

/** Says why, and where the changes are meanwhile: that may be known only after the question has opened. */
export function NotSaved({ isSlow, saving, onLeave, onStay }: Props) {
  const { t } = useTranslation('editor')
  const { saveError, isKept } = useObservable(saving.persistence.state)
  const isTold = saveError && saveError !== t('common:saving.failed', 'Save failed')
  const reason = isSlow
    ? t('leaving.slow', 'Saving is taking longer than usual')
    : !navigator.onLine
      ? t('leaving.offline', 'You are offline')
      : isTold
        ? saveError
        : t('leaving.noAnswer', 'The server did not answer')
  const kept = isKept && t('saved.kept', 'Your changes are kept in this browser until they can be saved')
  return (
    <ConfirmDialog
      title={t('leaving.title', 'Your last changes are not saved')}
      text={[reason, kept].flatMap((sentence) => (sentence ? sentence.replace(/\.?$/, '.') : [])).join(' ')}
      action={t('leaving.anyway', 'Leave anyway')}
      onConfirm={onLeave}
      onClose={onStay}
    />
  )
}
