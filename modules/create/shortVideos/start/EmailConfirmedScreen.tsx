import { useQuery } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { hasWorkspace } from '~/modules/auth/services/signIn/nextStep'
import { useAuth } from '~/modules/auth/services/useAuth'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { shortVideosPath } from '~/modules/create/shortVideos/usePostInView'

/** Where the mail leads back to that confirms an address. Whoever has no workspace yet makes one on the way. */
export function EmailConfirmedScreen() {
  const { t } = useTranslation('glinto')
  const { isAuthenticated } = useAuth()
  const navigate = useNavigate()
  const { data: isMember } = useQuery({
    queryKey: ['has-workspace', isAuthenticated],
    queryFn: hasWorkspace,
    enabled: isAuthenticated,
  })
  const wish = `redirect=${encodeURIComponent(shortVideosPath)}`
  const next = !isAuthenticated
    ? `/auth/login?${wish}`
    : isMember === false
      ? `/auth/onboarding?${wish}`
      : shortVideosPath
  return (
    <BrandedAuthCard
      title={t('confirmed.title', 'Your address is confirmed')}
      text={t('confirmed.text', 'Your answers are still here. Continue to your ideas.')}
    >
      <Button
        variant="primary"
        size="lg"
        autoFocus
        disabled={isAuthenticated && isMember === undefined}
        onClick={() => void navigate(next)}
      >
        {t('confirmed.goOn', 'Continue')}
      </Button>
    </BrandedAuthCard>
  )
}
