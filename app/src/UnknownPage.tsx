import { House, MapPinOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useLocation, useNavigate } from 'react-router'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { Button } from '~/shared/ui/Button'
import { UnknownAddress } from './UnknownAddress'

/** Leads on from the address of a whole area to its first page. */
export function UnknownPage() {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { entries } = useNavigationSections()

  const area = `${pathname.replace(/\/$/, '')}/`
  const first = entries.find(({ href }) => href.startsWith(area))
  if (first) return <Navigate to={first.href} replace />
  return (
    <UnknownAddress
      icon={MapPinOff}
      actions={
        <Button variant="primary" icon={House} onClick={() => void navigate('/home')}>
          {t('unknownPage.home', 'Go to Home')}
        </Button>
      }
    />
  )
}
