import { useTranslation } from 'react-i18next'
import { Navigate } from 'react-router'
import { SecondFactorScreen } from '~/modules/auth/services/secondFactor/SecondFactorScreen'
import { useAuth } from '~/modules/auth/services/useAuth'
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

/** Follows every way to sign in: asks for the authenticator's code, then leads on. */
export function Onward({ wanted, isForApp = false, message }: Props) {
  const { t } = useTranslation('login')
  const { session, user } = useAuth()
  const mfaRequired = awaitsCode(session)
  const mustConfirm = isUnconfirmed(user)
  useOnward(user !== null && !mfaRequired && !mustConfirm, wanted)

  if (user && mustConfirm) return <Navigate to={verifyEmailPath(user.email ?? '')} replace />
  if (mfaRequired) return <SecondFactorScreen />
  const status = loginStatusMessage({ isAuthenticated: true, isCrossAppSSO: isForApp })
  return <LoginLoadingScreen message={message || (status && t(status.key, status.english))} />
}
