import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

/** Above a new document that holds what somebody wrote before. */
export function ResumedNote({ onBeginAnew }: { onBeginAnew: () => void }) {
  const { t } = useTranslation('sales')
  return (
    <p className="mx-auto mb-4 flex max-w-form flex-wrap items-center gap-x-3 rounded-md bg-muted px-3 py-2 text-sm">
      {t('resumed', 'You wrote this before and have not saved it')}
      <Button variant="link" size="sm" onClick={onBeginAnew}>
        {t('beginAnew', 'Start over')}
      </Button>
    </p>
  )
}
