import type { ReactNode } from 'react'
import { Outlet, useLocation } from 'react-router'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { LedAway } from './LedAway'
import type { MinimumRole } from './minimumRole'

type Props = { minRole?: MinimumRole; fallback?: string; children?: ReactNode }

/** Opens the pages below to a role and those above it. */
export function RequireRole({ minRole = 'editor', fallback = '/home', children = <Outlet /> }: Props) {
  const { role, loading, isAtLeast, canEdit, isAdmin, isOwner } = useUserRole()
  const { pathname } = useLocation()
  if (loading) return children
  if (!role) {
    const facts = { minRole, fallback, pathname }
    return <LedAway to={fallback} warning={['[RequireRole] Redirect — no role resolved for current user', facts]} />
  }
  if (isAtLeast(minRole)) return children
  const facts = { userRole: role, minRole, isOwner, isAdmin, canEdit, fallback, pathname }
  return <LedAway to={fallback} warning={['[RequireRole] Redirect — user role does not meet minimum', facts]} />
}
