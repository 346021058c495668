import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ErrorBoundary } from './ErrorBoundary'

export function WidgetErrorFallback({ name, onRetry }: { name?: string; onRetry: () => void }) {
  const { t } = useTranslation('common')
  return (
    <div
      role="alert"
      className="flex flex-wrap items-center justify-center gap-x-3 gap-y-2 rounded-lg border border-dashed p-4 text-sm text-muted-foreground"
    >
      <TriangleAlert size={16} className="shrink-0" aria-hidden />
      {name
        ? t('widgetErrorBoundary.failedToLoad', '{{name}} failed to load', { name })
        : t('widgetErrorBoundary.widgetFailedToLoad', 'Widget failed to load')}
      <Button size="sm" onClick={onRetry}>
        {t('widgetErrorBoundary.retry', 'Retry')}
      </Button>
    </div>
  )
}

/** Keeps a page whole when one card of it throws. */
export function WidgetErrorBoundary({ name, children }: { name?: string; children: ReactNode }) {
  return (
    <ErrorBoundary
      tag={name ? `WidgetErrorBoundary: ${name}` : 'WidgetErrorBoundary'}
      fallback={(_, retry) => <WidgetErrorFallback name={name} onRetry={retry} />}
    >
      {children}
    </ErrorBoundary>
  )
}
