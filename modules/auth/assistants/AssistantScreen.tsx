import { useQuery } from '@tanstack/react-query'
import { Navigate, useLocation } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { SigningOutScreen } from '~/modules/auth/services/frame/SigningOutScreen'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { useAuth } from '~/modules/auth/services/useAuth'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { isLoggingOut } from '~/packages/core/identity/signOut'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorState } from '~/shared/ui/ErrorState'
import { AgreementForm } from './AgreementForm'
import { askingQuery } from './agreementData'

/** Where an assistant sends a person who is to let it read here. */
export function AssistantScreen() {
  const { user, loading } = useAuth()
  const place = useLocation()
  if (isLoggingOut()) return <SigningOutScreen />
  if (loading) return null
  if (!user) return <Navigate to={signInAddress(place)} replace />
  return (
    <SecondFactorGate>
      <Question search={place.search} userId={user.id} />
    </SecondFactorGate>
  )
}

function Question({ search, userId }: { search: string; userId: string }) {
  const { t } = useTranslation('ui-settings')
  const query = useQuery(askingQuery(search, userId))
  const asking = query.data
  if (!asking) {
    return (
      <BrandedAuthCard title={t('mcp.ask.title', 'Connect an assistant')}>
        {query.isError ? (
          <ErrorState
            title={t('mcp.ask.unread', 'This request could not be loaded')}
            text={t('mcp.ask.unreadText', 'Try again in a moment.')}
            onRetry={() => void query.refetch()}
          />
        ) : (
          <div aria-hidden className="grid animate-skeleton gap-4">
            <span className="h-24 rounded-lg bg-muted" />
            <span className="h-10 rounded-md bg-muted" />
          </div>
        )}
      </BrandedAuthCard>
    )
  }
  if (asking.status !== 'open') {
    return (
      <BrandedAuthCard
        title={t('mcp.ask.useless', 'This connection cannot be made')}
        text={t(
          'mcp.ask.uselessText',
          'Remove the connector in Claude and add it again, with the address from the settings.',
        )}
      />
    )
  }
  return <AgreementForm search={search} asking={asking} />
}
