import { House, RotateCw, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useNavigate } from 'react-router'
import { isChunkLoadError } from '~/packages/core/boot/isChunkLoadError'
import { friendlyErrorMessage } from '~/packages/core/errors/friendlyErrorMessage'
import { Button } from '~/shared/ui/Button'
import { StateFrame } from '~/shared/ui/StateFrame'
import type { Failure } from './ErrorBoundary'
import { ErrorNumber } from './ErrorNumber'

type Props = {
  failure: Failure
  /** The way out, unless this is the page that failed. */
  fallbackRoute?: string
  /** In place of the usual words. */
  title?: string
  onRetry: () => void
}

/** Stands in the place of a whole page that could not be shown. */
export function PageError({ failure, fallbackRoute, title, onRetry }: Props) {
  const { t } = useTranslation('common')
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { key, english } = friendlyErrorMessage(failure.error)
  // A page that could not be fetched is no fault that support could mend.
  const isFault = !isChunkLoadError(failure.error)
  return (
    <main
      role="alert"
      className="flex min-h-0 min-w-0 flex-1 flex-col justify-center overflow-y-auto bg-background p-4 [#root>&]:min-h-dvh"
    >
      <StateFrame
        icon={TriangleAlert}
        tone="bg-red-soft text-red-text"
        title={
          isFault
            ? (title ?? t('errors.pageTitle', 'This page stopped working'))
            : t('errors.pageMissing', 'This page could not be loaded')
        }
        text={t(key, english)}
        size="page"
      >
        <Button onClick={onRetry}>{t('errors.retry', 'Retry')}</Button>
        {fallbackRoute && fallbackRoute !== pathname && (
          <Button icon={House} onClick={() => void navigate(fallbackRoute)}>
            {t('errors.home', 'Home')}
          </Button>
        )}
        <Button variant="primary" icon={RotateCw} onClick={() => location.reload()}>
          {t('errors.reload', 'Reload')}
        </Button>
      </StateFrame>
      {isFault && <ErrorNumber failure={failure} />}
    </main>
  )
}
