import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'

type Props = { section: string; children: ReactNode }

/** One section of a panel: when it cannot be drawn, the others and the design stay in use. */
export function PanelSectionBoundary({ section, children }: Props) {
  const { t } = useTranslation('editor')
  return (
    <ErrorBoundary
      tag={`PanelSectionBoundary: ${section}`}
      fallback={() => (
        <p role="alert" className="flex items-center gap-2 py-3 text-sm text-muted-foreground">
          <TriangleAlert size={16} className="shrink-0 text-red-text" aria-hidden />
          {t('canvasError.failedToLoadSection', 'Failed to load {{section}}', { section })}
        </p>
      )}
    >
      {children}
    </ErrorBoundary>
  )
}
