import { Navigate, useLocation } from 'react-router'

/** The return from signing in on another host. The one-time hand-over takes place where it does for all: no address says who somebody is. */
export function SsoReturn() {
  const { search, hash } = useLocation()
  const query = new URLSearchParams(search)
  if (!query.has('redirect')) query.set('redirect', '/gateway')
  return <Navigate to={{ pathname: '/auth/sso-callback', search: `?${query}`, hash }} replace />
}
