import { useEffect, useMemo, useRef } from 'react'
import { createPath, useLocation, useNavigate, useRouteError } from 'react-router'
import { useOnline } from '~/packages/core/offline/useOnline'
import { failureOf } from './ErrorBoundary'
import { PageError } from './PageError'

/** Stands for a page whose screen or data could not be loaded on the way to it. It tries again once the connection is back. */
export function RouteLoadError({ fallbackRoute }: { fallbackRoute?: string }) {
  const error = useRouteError()
  const location = useLocation()
  const navigate = useNavigate()
  const failure = useMemo(() => failureOf(error), [error])
  const retry = () => void navigate(createPath(location), { replace: true })
  const isOnline = useOnline()
  const wasOnline = useRef(isOnline)
  useEffect(() => {
    if (isOnline && !wasOnline.current) retry()
    wasOnline.current = isOnline
  })
  return <PageError key={failure.errorId} failure={failure} fallbackRoute={fallbackRoute} onRetry={retry} />
}
