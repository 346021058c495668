import { Navigate, useLocation, useSearchParams } from 'react-router'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { useAuth } from '~/modules/auth/services/useAuth'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { ChooseWorkspace } from './ChooseWorkspace'
import { MoveProgress } from './MoveProgress'

/** Brings a workspace over from the old platform, and shows how far one is that the address names. */
export function MoveScreen() {
  const { user, loading } = useAuth()
  const place = useLocation()
  const migrationId = useSearchParams()[0].get('migrationId')
  if (loading) return null
  if (!user) return <Navigate to={signInAddress(place)} replace />
  return (
    <SecondFactorGate>
      {migrationId ? <MoveProgress key={migrationId} id={migrationId} /> : <ChooseWorkspace />}
    </SecondFactorGate>
  )
}
