import { Navigate, useLocation } from 'react-router'

export function ToLogin() {
  const { search } = useLocation()
  return <Navigate to={`/auth/login${search}`} replace />
}
