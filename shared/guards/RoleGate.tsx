import type { ReactNode } from 'react'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import type { MinimumRole } from './minimumRole'

type Props = { minRole?: MinimumRole; fallback?: ReactNode; children: ReactNode }

/** A piece of a screen for some roles only. It keeps its place until the role is known. */
export function RoleGate({ minRole = 'editor', fallback = null, children }: Props) {
  const { loading, isAtLeast } = useUserRole()
  if (loading) return <div className="invisible">{children}</div>
  return isAtLeast(minRole) ? children : fallback
}
