import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useNavigate, useSearchParams } from 'react-router'
import { parseHashTokens } from '~/modules/auth/services/links/hashTokens'
import { useAuth } from '~/modules/auth/services/useAuth'
import { LoginLoadingScreen } from '~/modules/auth/services/signIn/LoginLoadingScreen'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { SsoErrorScreen } from '~/modules/auth/services/signIn/SsoErrorScreen'

/** Receives a sign-in that another host of the platform hands over in the fragment of the address. */
export function SsoCallbackScreen() {
  const { t } = useTranslation('login')
  const { user, loading } = useAuth()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const [answer] = useState(parseHashTokens)
  const login = `/auth/login?${query}`

  if (answer && 'error' in answer) {
    return <SsoErrorScreen text={answer.errorDescription} onRetry={() => void navigate(login)} />
  }
  if (loading) return <LoginLoadingScreen message={t('gearingUp', 'Gearing up...')} />
  return user ? <Onward wanted={query.get('redirect')} /> : <Navigate to={login} replace />
}
