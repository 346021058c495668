import { useMutation, useQueryClient } from '@tanstack/react-query'
import { PaymentDialog } from '~/modules/finance/services/PaymentDialog'
import { ledgerQueries, postingProblem } from '~/modules/finance/services/postings'
import { useAddRate } from '~/modules/finance/services/useAddRate'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { refundCredit, type CreditNote } from './creditsData'

/** Asks how much of a credit was paid back and when, as the books count it on that day. */
export function PayBackCredit({ credit, onClose }: { credit: CreditNote; onClose: () => void }) {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const addRate = useAddRate()
  const refund = useMutation({
    mutationFn: refundCredit,
    onSuccess: () => {
      for (const name of ['credit-notes', ...ledgerQueries]) void queryClient.invalidateQueries({ queryKey: [name] })
      showToast({ title: t('creditNotes.paidBack', 'Refund recorded') })
      onClose()
    },
    onError: (error) => {
      showToast({
        kind: 'error',
        title: t('creditNotes.notPaidBack', 'The refund could not be recorded'),
        text: postingProblem(error, t, i18n.language, t('sales.tryLater', 'Try again later')),
        action: addRate(error),
      })
    },
    meta: { tellsFailure: true },
  })
  return (
    <PaymentDialog
      title={t('creditNotes.payBack', 'Record refund')}
      number={credit.credit_number}
      owed={credit.remaining_credit}
      currency={credit.currency ?? 'USD'}
      dayLabel={t('creditNotes.paidBackOn', 'Paid back on')}
      dayHelp={t('sales.paidOnHelp', 'The ledger counts it on this day')}
      loading={refund.isPending}
      onPay={(payment) => refund.mutate({ ...payment, creditId: credit.id })}
      onClose={onClose}
    />
  )
}
