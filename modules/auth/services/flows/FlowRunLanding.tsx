import { Navigate, useSearchParams } from 'react-router'
import { useAuth } from '~/modules/auth/services/useAuth'
import { asksForFlow } from '~/modules/auth/services/signIn/flowRequest'
import { buildSettings } from '~/packages/core/buildSettings'
import { FlowProvider } from './FlowProvider'
import { FlowRunner } from './FlowRunner'

/** Greets the people of a brand after their first sign-in. Operators also find every page of the flow here. */
export function FlowRunLanding() {
  const { user, loading } = useAuth()
  const [query] = useSearchParams()
  const isOn = (name: string) => query.get(name) === '1'
  if (!asksForFlow(query)) return <Navigate to="/home" replace />
  if (isOn('su') && loading) return null
  const isOperator = isOn('su') && user?.app_metadata.is_super_admin === true
  const isHarnessAllowed = buildSettings.isFlowHarnessOn || isOperator
  if (!isOn('run') && !isOn('flow') && !isHarnessAllowed) return <Navigate to="/home" replace />
  return (
    <FlowProvider>
      <FlowRunner isHarnessAllowed={isHarnessAllowed} />
    </FlowProvider>
  )
}
