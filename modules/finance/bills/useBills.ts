import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ledgerQueries, postingProblem } from '~/modules/finance/services/postings'
import { useAddRate } from '~/modules/finance/services/useAddRate'
import { tellRefusal } from '~/modules/finance/services/tellRefusal'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { normalizeBackendError } from '~/packages/db/backendError'
import { showFailure } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import { writeVariances, type Match } from '~/modules/finance/services/bills/bills'
import { approveBill, billQueries, deleteBill, recordPayment, voidBill } from './billsData'

export const useBillRights = () => ({ canEdit: useModuleAccess().canAccess('finance', 'contribute') })

export function useRefreshBills() {
  const queryClient = useQueryClient()
  return (...more: string[]) => {
    for (const name of [...billQueries, ...more]) void queryClient.invalidateQueries({ queryKey: [name] })
  }
}

/** Everything that happens with bills once they are written. */
export function useBills() {
  const { t, i18n } = useTranslation('bills')
  const addRate = useAddRate()
  const refresh = useRefreshBills()
  const blocked = (match: Match) =>
    t('threeWayMatch.failed', 'Three-way match failed — billed more than received on {{po}}. {{lines}}', {
      po: match.po_number ?? t('threeWayMatch.linkedPo', 'the linked PO'),
      lines: writeVariances(t, match),
    })

  const approve = useMutation({
    mutationFn: async (id: string) => {
      const match = await approveBill(id)
      if (match.blocked) throw new Error(blocked(match))
    },
    onSuccess: () => {
      refresh()
      showToast({ title: t('approved', 'Bill approved') })
    },
    onError: (error) => tellRefusal(error, t('notApproved', 'The bill could not be approved')),
    meta: { tellsFailure: true },
  })
  const pay = useMutation({
    mutationFn: recordPayment,
    onSuccess: ({ isPaidInFull, isPosted, problem: hint }) => {
      refresh(...ledgerQueries)
      const later = t('notPosted', 'It is not in the ledger yet. You can post it from the bill.')
      showToast({
        title: isPaidInFull ? t('paidInFull', 'Bill paid') : t('paymentRecorded', 'Payment recorded'),
        text: isPosted ? undefined : postingProblem({ hint }, t, i18n.language, later),
        action: addRate({ hint }),
      })
    },
    onError: (error) => {
      refresh()
      // Paid or voided by somebody else, while the dialog was open.
      const isLate = ['changed', 'draft', 'paid', 'voided'].includes(normalizeBackendError(error).hint ?? '')
      showFailure(isLate ? { code: 'changed' } : error, t('notPaid', 'The payment could not be recorded'))
    },
    meta: { tellsFailure: true },
  })
  const cancel = useMutation({
    mutationFn: voidBill,
    onSuccess: () => {
      refresh(...ledgerQueries)
      showToast({ title: t('voidedNow', 'Bill voided') })
    },
    meta: { failureTitle: t('notVoided', 'The bill could not be voided') },
  })
  const remove = useMutation({
    mutationFn: deleteBill,
    onSuccess: () => {
      refresh()
      showToast({ title: t('deleted', 'Bill deleted') })
    },
    meta: { failureTitle: t('notDeleted', 'The bill could not be deleted') },
  })
  return { approve, pay, cancel, remove }
}
