import { MapPinOff } from 'lucide-react'
import { Navigate, useLocation, useNavigate } from 'react-router'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { UnknownAddress } from './UnknownAddress'

/** Leads on from the address of a whole area to its first page. */
export function UnknownPage() {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { entries } = useNavigationSections()

  const area = `${pathname.replace(/\/$/, '')}/`
  const first = entries.find(({ href }) => href.startsWith(area))
  if (first) return <Navigate to={first.href} replace />
  return <UnknownAddress icon={MapPinOff} onReturn={() => navigate('/home')} />
}
