import { type ReactNode, useState } from 'react'
import { Navigate, useLocation } from 'react-router'
import { resolveResumePath } from '~/packages/core/boot/resumePath'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { landingAddress, takeArrival } from './landing'

/** Takes who has just arrived to the page they were at, else to the one that their workspace starts with. */
export function LandingRedirect({ children }: { children: ReactNode }) {
  const here = useLocation()
  const { currentWorkspace, loading } = useCurrentWorkspace()
  const [isArriving, setArriving] = useState(() => takeArrival(here.pathname))
  const [resumed] = useState(() => (isArriving ? resolveResumePath(here.pathname + here.search) : undefined))
  const isWaiting = isArriving && !resumed && loading
  const route = currentWorkspace?.settings.default_landing_route
  const address = isArriving && !isWaiting ? (resumed ?? landingAddress(route, here)) : undefined
  // From now on the page is Home, also after a change of the workspace.
  if (isArriving && !isWaiting && !address) setArriving(false)
  if (address) return <Navigate to={address} replace />
  return isWaiting ? null : children
}
