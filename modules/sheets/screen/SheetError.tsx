/*
 * Tells that the editor failed, with the message of the error if it has one, and offers a reload
 * of the whole page.
 */
import { TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Failure } from '~/shared/errors/ErrorBoundary'
import { ErrorNumber } from '~/shared/errors/ErrorNumber'
import { Button } from '~/shared/ui/Button'
import { StateFrame } from '~/shared/ui/StateFrame'

/** In place of a workbook that could not be drawn. What was written is there again after a reload. */
export function SheetError({ failure }: { failure: Failure }) {
  const { t } = useTranslation('sheets')
  // Anything can be thrown in JavaScript, not only an Error. A thrown string, or an Error with an
  // empty message, therefore falls through to the general text below.
  const { error } = failure
  return (
    <div role="alert" className="flex min-h-dvh flex-col items-center justify-center p-6">
      <StateFrame
        icon={TriangleAlert}
        tone="bg-red-soft text-red-text"
        title={t('i18n.somethingWentWrong', 'Something went wrong')}
        text={
          (error instanceof Error && error.message) ||
          t('errorBoundary.unexpectedError', 'An unexpected error occurred. Please reload the page.')
        }
        size="panel"
      >
        <Button onClick={() => location.reload()}>{t('errorBoundary.reloadPage', 'Reload page')}</Button>
      </StateFrame>
      <ErrorNumber failure={failure} section="Sheet editor" />
    </div>
  )
}
