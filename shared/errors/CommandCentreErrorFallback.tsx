import { TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { StateFrame } from '~/shared/ui/StateFrame'

/** In place of the feed. `compact` where the page beside it still leads everywhere. */
export function CommandCentreErrorFallback({ compact = false }: { compact?: boolean }) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  return (
    <div role="alert" className="flex h-full items-center justify-center">
      <StateFrame
        icon={TriangleAlert}
        tone="bg-red-soft text-red-text"
        title={t('commandCentre.unavailableTitle', 'Command centre is temporarily unavailable')}
        text={t(
          'commandCentre.unavailableDescription',
          'Something in this panel failed to load. You can retry or go back to home.',
        )}
        size="panel"
      >
        {!compact && (
          <Button size="sm" onClick={() => void navigate('/home')}>
            {t('commandCentre.openHome', 'Open home')}
          </Button>
        )}
        <Button size="sm" onClick={() => location.reload()}>
          {t('commandCentre.retry', 'Retry')}
        </Button>
      </StateFrame>
    </div>
  )
}
