import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { Button } from '~/shared/ui/Button'

type Props = {
  /** What went wrong, where it is not the usual reason. */
  text?: string
  onRetry: () => void
  isRetrying?: boolean
  onClose?: () => void
}

export function SsoErrorScreen({ text, onRetry, isRetrying, onClose = () => window.close() }: Props) {
  const { t } = useTranslation('login')
  return (
    <BrandedAuthCard
      title={t('ssoError', 'SSO Error')}
      text={
        text ?? t('ssoStranger', 'We do not know the application that sent you here, so we cannot sign you in to it.')
      }
    >
      <Button variant="primary" size="lg" loading={isRetrying} onClick={onRetry}>
        {t('common:buttons.retry', 'Retry')}
      </Button>
      <Button variant="ghost" size="lg" onClick={onClose}>
        {t('closeWindow', 'Close Window')}
      </Button>
    </BrandedAuthCard>
  )
}
