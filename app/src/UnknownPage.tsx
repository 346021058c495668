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
  const below = entries.filter(({ href }) => href.startsWith(area))
  // What people have of their own there stands in the section Home.
  const first = below.find(({ employeeView }) => !employeeView) ?? below[0]
  if (first) return <Navigate to={first.href} replace />
  return <UnknownAddress icon={MapPinOff} onReturn={() => navigate('/home')} />
}
