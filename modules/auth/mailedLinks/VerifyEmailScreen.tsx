import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FlowProvider } from '~/modules/auth/services/flows/FlowProvider'
import { RoadButton } from '~/modules/auth/services/frame/RoadLink'
import { pendingInvitationPath } from '~/modules/auth/services/joining/invitationPath'
import { useAuth } from '~/modules/auth/services/useAuth'
import { isFlowPreview } from '~/modules/auth/services/signIn/flowRequest'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { isUnconfirmed } from '~/modules/auth/services/signIn/unconfirmed'
import { localText, tabText } from '~/packages/db/textStore'
import { CheckEmailScreen } from './CheckEmailScreen'
import { useEmailVerifiedBroadcast } from './useEmailVerifiedBroadcast'

/** Waits until a new account's address is confirmed, and then goes on by itself. */
export function VerifyEmailScreen() {
  const { t } = useTranslation('signup')
  const { user } = useAuth()
  const [query] = useSearchParams()
  const email = query.get('email') ?? ''
  const wanted = query.get('redirect')
  const isConfirmed = user !== null && !isUnconfirmed(user)
  const isConfirmedElsewhere = useEmailVerifiedBroadcast(email, !isConfirmed, () => location.reload())

  if (isConfirmed && !isFlowPreview(query)) return <Onward wanted={wanted} />
  if (isConfirmedElsewhere) {
    return (
      <BrandedAuthCard
        title={t('confirmed', 'Your address is confirmed')}
        text={t(
          'confirmedElsewhere',
          'It was confirmed on another device. Choose your password there, and sign in here with it.',
        )}
      >
        <RoadButton to="/auth/login" email={email}>
          {t('login:signIn.submit', 'Sign in')}
        </RoadButton>
      </BrandedAuthCard>
    )
  }
  // Nobody knows then where to look.
  if (!email) return <Navigate to="/auth/login" replace />
  return (
    <FlowProvider>
      <CheckEmailScreen email={email} invitationPath={pendingInvitationPath(wanted, tabText, localText)} />
    </FlowProvider>
  )
}
