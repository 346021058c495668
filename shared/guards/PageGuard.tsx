import { Navigate, Outlet, useLocation } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { LedAway } from './LedAway'
import { RequireModule } from './RequireModule'
import { RequireRole } from './RequireRole'

const RequireStaff = lazyPart(() => import('./RequireStaff').then((file) => file.RequireStaff))

/** Asks of a page what its entry in the navigation, or the area around it, asks. */
export function PageGuard() {
  const { page, isClosed, twin } = useNavigationSections()
  const { search } = useLocation()
  if (twin) return <Navigate to={twin + search} replace />
  if (page?.employeeView) return <RequireStaff>{isClosed ? <LedAway to="/home" /> : <Outlet />}</RequireStaff>
  const elsewhere = page?.instead ?? '/home'
  const isOpenToAll = page && 'isOpenToAll' in page && page.isOpenToAll
  let guarded = isClosed ? <LedAway to={elsewhere} /> : <Outlet />
  if (page?.permission && !isOpenToAll) {
    guarded = (
      <RequireModule module={page.permission} minLevel={page.permissionLevel} fallback={elsewhere}>
        {guarded}
      </RequireModule>
    )
  }
  // Entries for owners are open to administrators, too.
  const isForAdmins = page?.minRole === 'admin' || page?.minRole === 'owner'
  if (!isForAdmins) return guarded
  return (
    <RequireRole minRole="admin" fallback={elsewhere}>
      {guarded}
    </RequireRole>
  )
}
