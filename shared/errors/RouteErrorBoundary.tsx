import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { ErrorBoundary } from './ErrorBoundary'
import { PageError } from './PageError'

type Props = {
  /** A new value shows the page again, as another address does by itself. */
  resetKey?: unknown
  /** Where the error panel offers to go. */
  fallbackRoute?: string
  /** The heading of that panel, in place of the usual one. */
  title?: string
  children: ReactNode
}

/** Keeps the frame around a page that throws. */
export function RouteErrorBoundary({ resetKey, fallbackRoute, title, children }: Props) {
  const { pathname } = useLocation()
  return (
    <ErrorBoundary
      tag="RouteErrorBoundary"
      resetKey={resetKey === undefined ? pathname : resetKey}
      fallback={(failure, retry) => (
        <PageError key={failure.errorId} {...{ failure, fallbackRoute, title }} onRetry={retry} />
      )}
    >
      {children}
    </ErrorBoundary>
  )
}
