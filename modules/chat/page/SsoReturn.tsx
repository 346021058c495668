import { Navigate, useLocation } from 'react-router'

/** The return from signing in at a company's own service, where it was registered with an address of the chat. */
export function SsoReturn() {
  const { search, hash } = useLocation()
  return <Navigate to={{ pathname: '/auth/sso-callback', search, hash }} replace />
}
