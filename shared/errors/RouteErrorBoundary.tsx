import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { ErrorBoundary } from './ErrorBoundary'
import { PageError } from './PageError'

type Props = {
  /** A new value shows the page again, as another address does by itself. */
  resetKey?: unknown
  /** Where the error panel offers to go. */
  fallbackRoute?: string
  children: ReactNode
}

/** Keeps the frame around a page that throws. */
export function RouteErrorBoundary({ resetKey, fallbackRoute, children }: Props) {
  const { pathname } = useLocation()
  return (
    <ErrorBoundary
      tag="RouteErrorBoundary"
      resetKey={resetKey === undefined ? pathname : resetKey}
      fallback={(failure, retry) => (
        <PageError key={failure.errorId} failure={failure} fallbackRoute={fallbackRoute} onRetry={retry} />
      )}
    >
      {children}
    </ErrorBoundary>
  )
}
