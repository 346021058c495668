import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'
import { StateFrame } from '~/shared/ui/StateFrame'
import { EmbedNotice } from '~/modules/create/services/embed/EmbedNotice'

type Props = {
  /** The sites that show this page within their own. */
  allowedOrigins: string[]
  children: ReactNode
}

/** Browsers deliver a message only where the page around this one is of the named site. */
function tellSites(error: unknown, sites: string[]): void {
  const message = (error instanceof Error && error.message) || 'An error occurred in the editor.'
  const data = { code: 'RENDER_ERROR', message, timestamp: Date.now() }
  for (const site of sites) window.parent.postMessage({ type: 'zorvex:error', data }, site)
}

/** Where an editor within another site breaks, its visitor reads so and the site hears of it. */
export function EmbedErrorBoundary({ allowedOrigins, children }: Props) {
  const { t } = useTranslation('common')
  return (
    <ErrorBoundary
      tag="EmbedErrorBoundary"
      log={(error, info) => {
        console.error('[EmbedErrorBoundary]', error, info)
        tellSites(error, allowedOrigins)
      }}
      fallback={() => (
        <EmbedNotice role="alert">
          <StateFrame
            icon={CircleAlert}
            tone="bg-red-soft text-red-text"
            size="page"
            title={t('embedShell.somethingWentWrong', 'Something went wrong')}
            text={t('embedShell.editorError', 'The editor encountered an error. Please refresh and try again.')}
          />
        </EmbedNotice>
      )}
    >
      {children}
    </ErrorBoundary>
  )
}
