import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { invoiceQueries } from '~/modules/finance/invoices/invoicesData'
import { normalizeBackendError } from '~/packages/db/backendError'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { writeExactly } from '~/shared/ui/money'
import { applyCredit } from './creditsData'

/** Takes a credit off an invoice, or says why that can't be. */
export function useApplyCredit(currency: string) {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const refresh = () => {
    for (const name of [...invoiceQueries, 'credit-notes']) void queryClient.invalidateQueries({ queryKey: [name] })
  }
  return useMutation({
    mutationFn: applyCredit,
    onSuccess: (applied) => {
      refresh()
      const amount = writeExactly(applied, currency, i18n.language)
      showToast({ title: t('creditNotes.taken', '{{amount}} taken off the invoice', { amount }) })
    },
    onError: (error) => {
      refresh()
      const { hint } = normalizeBackendError(error)
      const text =
        hint === 'no_credit'
          ? t('creditNotes.nothingLeft', 'Nothing is left of this credit. Somebody used it a moment ago')
          : hint === 'nothing_due'
            ? t('creditNotes.nothingDue', 'Nothing is owed for this invoice anymore')
            : reasonOf(error)
      showToast({ kind: 'error', title: t('creditNotes.notApplied', 'The credit was not applied'), text })
    },
    meta: { tellsFailure: true },
  })
}
