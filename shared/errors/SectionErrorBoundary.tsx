import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isChunkLoadError } from '~/packages/core/boot/isChunkLoadError'
import { friendlyErrorMessage } from '~/packages/core/errors/friendlyErrorMessage'
import { Button } from '~/shared/ui/Button'
import { StateFrame } from '~/shared/ui/StateFrame'
import { ErrorBoundary, type Failure } from './ErrorBoundary'
import { ErrorNumber } from './ErrorNumber'

type Named = { section?: string; /** In place of one with the name of the section. */ title?: string }

function SectionError({ failure, section, title, onRetry }: Named & { failure: Failure; onRetry: () => void }) {
  const { t } = useTranslation('common')
  const { key, english } = friendlyErrorMessage(failure.error)
  return (
    <div role="alert" className="flex min-w-0 flex-1 flex-col items-center justify-center px-4 py-6">
      <StateFrame
        icon={TriangleAlert}
        tone="bg-red-soft text-red-text"
        title={
          title ??
          (section
            ? t('errors.sectionTitle', '{{section}} stopped working', { section })
            : t('errors.partTitle', 'This part stopped working'))
        }
        text={t(key, english)}
        size="panel"
      >
        <Button size="sm" onClick={onRetry}>
          {t('errors.retry', 'Retry')}
        </Button>
      </StateFrame>
      {/* A part that could not be fetched is no fault that support could mend. */}
      {!isChunkLoadError(failure.error) && <ErrorNumber failure={failure} section={section ?? 'Section'} />}
    </div>
  )
}

/** Keeps the rest of a page when one region of it throws: a panel, a list, a tab. */
export function SectionErrorBoundary({ section, title, children }: Named & { children: ReactNode }) {
  return (
    <ErrorBoundary
      tag={section ? `SectionErrorBoundary: ${section}` : 'SectionErrorBoundary'}
      fallback={(failure, retry) => (
        <SectionError key={failure.errorId} failure={failure} section={section} title={title} onRetry={retry} />
      )}
    >
      {children}
    </ErrorBoundary>
  )
}
