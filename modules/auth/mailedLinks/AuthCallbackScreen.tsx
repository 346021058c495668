import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadButton, RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { useAuth } from '~/modules/auth/services/useAuth'
import { LoginLoadingScreen } from '~/modules/auth/services/signIn/LoginLoadingScreen'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { receiveArrival } from './arrival'
import { parseHashTokens } from '~/modules/auth/services/links/hashTokens'

/** Where providers and the links of the sign-in service lead back to, with a session or with the reason for none. */
export function AuthCallbackScreen() {
  const { t } = useTranslation('login')
  const { user, loading } = useAuth()
  const [query] = useSearchParams()
  const [answer] = useState(parseHashTokens)
  const failure = answer && 'error' in answer ? answer : undefined
  const arrival = useQuery({
    queryKey: ['auth-callback', user?.id],
    queryFn: () => receiveArrival(user!, query),
    enabled: user !== null && !failure,
    staleTime: 'static',
    retry: false,
  })
  const elsewhere = arrival.data?.elsewhere
  useEffect(() => {
    if (elsewhere) location.replace(elsewhere)
  }, [elsewhere])

  if (failure && !/cancel/i.test(failure.errorDescription)) {
    return (
      <BrandedAuthCard title={t('callback.failed', 'You are not signed in')} text={failure.errorDescription}>
        <RoadButton to="/auth/sign-in-link">{t('signIn.byLink', 'Email me a sign-in link')}</RoadButton>
        <p className="text-center text-sm">
          <RoadLink to="/auth/login">{t('link.usePassword', 'Sign in with a password')}</RoadLink>
        </p>
      </BrandedAuthCard>
    )
  }
  if (failure || (!loading && !user)) return <Navigate to={`/auth/login?${query}`} replace />
  if (arrival.isSuccess && !elsewhere) return <Onward wanted={arrival.data.wanted} />
  return <LoginLoadingScreen message={t('revvingUp', 'Revving up your dashboard...')} />
}
