import { RotateCw, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { StateFrame } from '~/shared/ui/StateFrame'

type Props = { onRetry: () => void; isRetrying: boolean }

export function TemplatesLoadFailedCard({ onRetry, isRetrying }: Props) {
  const { t } = useTranslation('studio')
  return (
    <div role="alert">
      <StateFrame
        icon={TriangleAlert}
        tone="bg-red-soft text-red-text"
        size="page"
        title={t('templates.loadFailedTitle', "Couldn't load your brand templates")}
        text={t(
          'templates.loadFailedDescription',
          'Something went wrong while loading these templates. Check your connection and try again.',
        )}
      >
        <Button icon={RotateCw} loading={isRetrying} onClick={onRetry}>
          {t('templates.retry', 'Retry')}
        </Button>
      </StateFrame>
    </div>
  )
}
