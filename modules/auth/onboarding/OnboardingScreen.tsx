import { Navigate, useSearchParams } from 'react-router'

export function OnboardingScreen() {
  const [query] = useSearchParams()
  return <Navigate to={query.get('redirect') ?? '/home'} replace />
}
