import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useAffiliateAttribution } from '~/packages/core/affiliate/useAffiliateAttribution'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { useAuth } from '~/modules/auth/services/useAuth'
import { isFlowPreview } from '~/modules/auth/services/signIn/flowRequest'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { ProviderButtons } from '~/modules/auth/services/signIn/ProviderButtons'
import { keepReturnPath } from '~/modules/auth/services/signIn/providerSignIn'
import { SignUpForm } from '~/modules/auth/services/signIn/SignUpForm'

export function SignUpScreen() {
  const { t } = useTranslation('signup')
  const { isAuthenticated } = useAuth()
  const [params] = useSearchParams()
  const redirect = params.get('redirect')
  const affiliate = params.get('affiliate')
  const { storeAttribution } = useAffiliateAttribution()
  useEffect(() => {
    if (affiliate) storeAttribution(affiliate)
  }, [affiliate, storeAttribution])
  if (isAuthenticated && !isFlowPreview(params)) return <Onward wanted={redirect} />
  return (
    <BrandedAuthCard title={t('title', 'Create your account')}>
      <ProviderButtons onLeave={() => keepReturnPath(redirect ?? '/home')} />
      <SignUpForm redirect={redirect} />
      <p className="mt-4 border-t pt-4 text-center text-sm text-muted-foreground">
        {t('known', 'Do you have an account?')}{' '}
        <RoadLink to="/auth/login">{t('login:signIn.submit', 'Sign in')}</RoadLink>
      </p>
    </BrandedAuthCard>
  )
}
