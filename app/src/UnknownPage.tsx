import { House, MapPinOff } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Navigate, useLocation, useNavigate } from 'react-router'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { usePageTitle } from '~/shared/ui/usePageTitle'

/** Leads on from the address of a whole area to its first page. */
export function UnknownPage() {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { entries } = useNavigationSections()
  const title = t('unknownPage.title', 'This page does not exist')
  usePageTitle(title)

  const area = `${pathname.replace(/\/$/, '')}/`
  const first = entries.find(({ href }) => href.startsWith(area))
  if (first) return <Navigate to={first.href} replace />
  return (
    <main className="flex min-w-0 flex-1 flex-col justify-center bg-background">
      <EmptyState
        icon={MapPinOff}
        title={title}
        text={t('unknownPage.text', 'It has moved, or the link is not complete')}
        actions={
          <Button variant="primary" icon={House} onClick={() => void navigate('/home')}>
            {t('unknownPage.home', 'Go to Home')}
          </Button>
        }
      />
    </main>
  )
}
