import type { ReactNode } from 'react'
import { Outlet, useLocation } from 'react-router'
import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { LedAway } from './LedAway'

type Props = { module: ModuleKey; minLevel?: AccessLevel; fallback?: string; children?: ReactNode }

/** Opens the pages below to those with a level in a module. */
export function RequireModule({ module, minLevel = 'view', fallback = '/home', children = <Outlet /> }: Props) {
  const { canAccess, isLoading } = useModuleAccess()
  const { pathname } = useLocation()
  if (isLoading || canAccess(module, minLevel)) return children
  const facts = { module, minLevel, fallback, pathname }
  return <LedAway to={fallback} warning={['[RequireModule] Redirect — module access below minimum', facts]} />
}
