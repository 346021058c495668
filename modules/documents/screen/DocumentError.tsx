import { TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import type { Failure } from '~/shared/errors/ErrorBoundary'
import { ErrorNumber } from '~/shared/errors/ErrorNumber'
import { StateFrame } from '~/shared/ui/StateFrame'

/** In place of an editor that could not be drawn. What was written is kept in this browser and there again after a reload. */
export function DocumentError({ failure }: { failure: Failure }) {
  const { t } = useTranslation('editor')
  const { error } = failure
  return (
    <div role="alert" className="flex min-h-dvh flex-col items-center justify-center p-6">
      <StateFrame
        icon={TriangleAlert}
        tone="bg-red-soft text-red-text"
        title={t('docEditorIndex.somethingWentWrong', 'Something went wrong')}
        text={reasonOf(error)}
        size="panel"
      >
        <button type="button" className="text-primary-text underline" onClick={() => location.reload()}>
          {t('docEditorIndex.reloadPage', 'Reload page')}
        </button>
      </StateFrame>
      <ErrorNumber failure={failure} section="Document editor" />
    </div>
  )
}
