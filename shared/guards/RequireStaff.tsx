import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, Outlet, useLocation, useNavigate } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useIsStaff } from '~/packages/core/rights/useIsStaff'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { isForEverybody, pagesOfHr, staffExplanation } from './staffSections'

type Props = { fallback?: string; children?: ReactNode }

/** Opens the pages below to people who work for the workspace, and tells others how to become one of them: whoever runs HR adds themselves. */
export function RequireStaff({ fallback = '/home', children = <Outlet /> }: Props) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const { currentWorkspace } = useCurrentWorkspace()
  const { isStaff, isLoading } = useIsStaff()
  const runsHr = useModuleAccess().canAccess('hr', 'manage')
  if (!currentWorkspace || isLoading || isStaff || isForEverybody(pathname)) return children
  const { icon, title, description } = staffExplanation(pathname)
  const forHr = runsHr && search && pagesOfHr[pathname]
  if (forHr) return <Navigate to={forHr + search} replace />
  return (
    <main className="flex min-h-[60vh] flex-1 flex-col justify-center">
      <EmptyState
        isAlone
        icon={icon}
        title={t(title.key, title.english)}
        text={
          runsHr
            ? t('requireStaff.self', 'Add yourself to the employees to unlock this.')
            : t(description.key, description.english)
        }
        actions={
          runsHr ? (
            <Button variant="primary" onClick={() => void navigate('/hr/employees?new')}>
              {t('nav:newEmployee', 'New Employee')}
            </Button>
          ) : (
            <Button onClick={() => void navigate(fallback)}>{t('requireStaff.backToHome', 'Back to Home')}</Button>
          )
        }
      />
    </main>
  )
}
