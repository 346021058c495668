import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'

type Props = { onKeep: () => void; onDiscard: () => void }

/** Stands at the foot of a dialog or a sheet that somebody closes with what they filled in. */
export function DiscardQuestion({ onKeep, onDiscard }: Props) {
  const { t } = useTranslation('common')
  return (
    <footer className="flex shrink-0 flex-wrap items-center justify-end gap-2 border-t px-6 py-4">
      <span role="alert" className="me-auto text-sm font-medium">
        {t('discardFilled', 'Discard what you filled in?')}
      </span>
      <span className="flex gap-2">
        <Button autoFocus onClick={onKeep}>
          {t('keepEditing', 'Keep editing')}
        </Button>
        <Button variant="danger" onClick={onDiscard}>
          {t('discard', 'Discard')}
        </Button>
      </span>
    </footer>
  )
}
