import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { errorMessageOf } from '~/packages/db/backendError'
import { showToast } from '~/shared/ui/showToast'
import type { DocumentForm } from './documentForm'
import { extractDocument, withExtraction } from './orderSources'

/** Fills a form from a document of the customer, and says what to look at. */
export function useReadOrder(take: (change: (form: DocumentForm) => DocumentForm) => void) {
  const { t } = useTranslation('finance')
  const problems: Record<string, string> = {
    no_text: t('sales.noText', 'There is no text in this file. A scanned page cannot be read'),
    unsupported_type: t('sales.wrongType', 'Choose a PDF or a Word document'),
    unreadable: t('sales.unreadable', 'This file is damaged, or opens only with a password'),
  }
  return useMutation({
    mutationFn: extractDocument,
    onSuccess: (read) => {
      const isEmpty = read.lineItems.length === 0 && Object.keys(read.fields).length === 0
      if (!isEmpty) take((form) => withExtraction(form, read))
      showToast({
        kind: 'info',
        title: isEmpty
          ? t('sales.nothingRead', 'Nothing was found in this order')
          : t('sales.checkRead', 'Check the title, dates and lines that were read'),
      })
    },
    onError: (error) => {
      const message = errorMessageOf(error)
      const text = problems[message] ?? message
      showToast({ kind: 'error', title: t('sales.notRead', 'The order could not be read'), text })
    },
    meta: { tellsFailure: true },
  })
}
