import type { ErrorInfo, ReactNode } from 'react'
import { errorMessageOf } from '~/packages/db/backendError'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'

const tag = 'AnnouncementErrorBoundary'

const warn = (error: unknown, { componentStack }: ErrorInfo) =>
  console.warn(`[${tag}] suppressed:`, errorMessageOf(error, 'unknown'), componentStack)

/** Keeps news that cannot be drawn from taking the page along. */
export function AnnouncementErrorBoundary({
  fallback = null,
  children,
}: {
  fallback?: ReactNode
  children: ReactNode
}) {
  return (
    <ErrorBoundary tag={tag} log={warn} fallback={() => fallback}>
      {children}
    </ErrorBoundary>
  )
}
