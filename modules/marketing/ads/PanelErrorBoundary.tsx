/*
 * Catches what a panel throws while rendering, logs it and draws a card with a retry in its place.
 * The retry comes from the shared boundary and renders the children again, so a cause that
 * persists brings the card back.
 */
import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'
import { Button } from '~/shared/ui/Button'
import { StateFrame } from '~/shared/ui/StateFrame'

type Props = {
  /**
   * Stands in the log and in the title of the card. Without it the log says "panel" and the title
   * is a general one.
   */
  name?: string
  /** In place of the card that says so. */
  fallback?: ReactNode
  children: ReactNode
}

/** Keeps the other panels about ads when one of them throws. */
export function PanelErrorBoundary({ name, fallback, children }: Props) {
  return (
    <ErrorBoundary
      tag="PanelErrorBoundary"
      log={(error, { componentStack }) =>
        console.error(`[PanelErrorBoundary] Error in ${name ?? 'panel'}:`, error, componentStack)
      }
      fallback={(_, retry) => fallback ?? <PanelError name={name} onRetry={retry} />}
    >
      {children}
    </ErrorBoundary>
  )
}

/**
 * Drawn when no fallback is given, and also when the fallback is null. A fallback of the caller's
 * own gets no retry.
 */
function PanelError({ name, onRetry }: { name?: string; onRetry: () => void }) {
  const { t } = useTranslation('ads')
  return (
    <div role="alert" className="rounded-lg border py-4">
      <StateFrame
        icon={TriangleAlert}
        tone="bg-red-soft text-red-text"
        size="panel"
        title={name ? t('panel.error', '{{name}} Error', { name }) : t('panel.wrong', 'Something went wrong')}
        text={t(
          'panel.text',
          'This panel encountered an error. Try refreshing or contact support if the issue persists.',
        )}
      >
        <Button size="sm" onClick={onRetry}>
          {t('panel.again', 'Try Again')}
        </Button>
      </StateFrame>
    </div>
  )
}
