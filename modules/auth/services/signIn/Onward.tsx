import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate } from 'react-router'
import { SecondFactorScreen } from '~/modules/auth/services/secondFactor/SecondFactorScreen'
import { useAuth } from '~/modules/auth/services/useAuth'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { awaitsCode } from '~/packages/core/identity/awaitsCode'
import { isUnconfirmed, verifyEmailPath } from './unconfirmed'
import { LoginLoadingScreen } from './LoginLoadingScreen'
import { loginStatusMessage } from './loginStatus'
import { useOnward } from './useOnward'

type Props = {
  /** The page that the person asked for. */
  wanted?: string | null
  /** Whether they were sent here by another application. */
  isForApp?: boolean
  /** What to say meanwhile, in place of the usual words. */
  message?: string
}

const FirstPasswordScreen = lazyWithRetry(() =>
  import('~/modules/auth/services/passwords/FirstPasswordScreen').then((file) => file.FirstPasswordScreen),
)

/** Follows every way to sign in: asks for what is missing, a code or a password, then leads on. */
export function Onward({ wanted, isForApp = false, message }: Props) {
  const { t } = useTranslation('login')
  const { session, user } = useAuth()
  const mfaRequired = awaitsCode(session)
  const mustConfirm = isUnconfirmed(user)
  const needsPassword = user?.app_metadata.needs_password === true
  useOnward(user !== null && !mfaRequired && !mustConfirm && !needsPassword, wanted)

  if (user && mustConfirm) return <Navigate to={verifyEmailPath(user.email ?? '')} replace />
  if (mfaRequired) return <SecondFactorScreen />
  const status = loginStatusMessage({ isAuthenticated: true, isCrossAppSSO: isForApp })
  const loading = <LoginLoadingScreen message={message || (status && t(status.key, status.english))} />
  if (!needsPassword) return loading
  return (
    <Suspense fallback={loading}>
      <FirstPasswordScreen email={user.email ?? ''} />
    </Suspense>
  )
}
