import { useMemo } from 'react'
import { createPath, useLocation, useNavigate, useRouteError } from 'react-router'
import { failureOf } from './ErrorBoundary'
import { PageError } from './PageError'

/** Stands for a page whose screen or data could not be loaded on the way to it. */
export function RouteLoadError({ fallbackRoute }: { fallbackRoute?: string }) {
  const error = useRouteError()
  const location = useLocation()
  const navigate = useNavigate()
  const failure = useMemo(() => failureOf(error), [error])
  const retry = () => void navigate(createPath(location), { replace: true })
  return <PageError key={failure.errorId} failure={failure} fallbackRoute={fallbackRoute} onRetry={retry} />
}
