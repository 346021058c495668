import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { errorMessageOf } from '~/packages/db/backendError'
import { showToast } from '~/shared/ui/showToast'
import { extractDocument } from './extractDocument'
import { withExtraction } from './orderSources'
import type { DocumentFormControl } from './useDocumentForm'

/** Fills a form from a document of the customer, and says what to look at. */
export function useReadOrder({ form: { currency }, take, ...held }: DocumentFormControl) {
  const { hasFixedCurrency } = held
  const { t } = useTranslation('finance')
  const problems: Record<string, string> = {
    no_text: t('sales.noText', 'There is no text in this file. A scanned page cannot be read'),
    unsupported_type: t('sales.wrongType', 'Choose a PDF or a Word document'),
    unreadable: t('sales.unreadable', 'This file is damaged, or opens only with a password'),
  }
  return useMutation({
    mutationFn: (file: File) => extractDocument(file, currency),
    onSuccess: (read) => {
      const isEmpty = read.lineItems.length === 0 && Object.keys(read.fields).length === 0
      if (!isEmpty) take((form) => withExtraction(form, read, held))
      const foreign = hasFixedCurrency && read.fields.currency !== currency ? read.fields.currency : undefined
      showToast({
        kind: 'info',
        title: isEmpty
          ? t('sales.nothingRead', 'Nothing was found in this order')
          : t('sales.checkRead', 'Check the title, dates and lines that were read'),
        text: foreign
          ? t(
              'sales.foreignPrices',
              'Its prices are in {{foreign}} and were left out: this document stays in {{currency}}',
              {
                foreign,
                currency,
              },
            )
          : undefined,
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
