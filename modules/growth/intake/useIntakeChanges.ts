/*
 * Accepts, dismisses and takes back intake mails through backend functions, then marks the
 * affected lists as stale. Each returned action resolves to true or false, so a caller can wait
 * for it without catching errors. Dismissing and taking back share one mutation and differ in
 * whether a reason is given.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { dealAddress } from '~/shared/customers/deal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { showToast } from '~/shared/ui/showToast'

/** Making deals of requests, and putting others away. */
export function useIntakeChanges() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  /** Nobody waits for it: whoever has gone on meanwhile would be led back when the sheet of the mail closes. */
  const refresh = (...lists: string[]) => {
    // A key of one word matches each query whose key begins with it, whatever follows.
    for (const list of ['sales-intake', ...lists]) void queryClient.invalidateQueries({ queryKey: [list] })
  }
  const accept = useMutation({
    // `throwOnError` turns an error in the answer into a rejection; without it `onSuccess` would
    // run after a failure.
    mutationFn: async (p_id: string) => (await backendClient.rpc('accept_sales_intake', { p_id }).throwOnError()).data,
    onSuccess: (dealId) => {
      showToast({
        title: t('salesIntake.accepted', 'Deal, contact and company are there'),
        action: { label: t('salesIntake.openDeal', 'Open deal'), onClick: () => void navigate(dealAddress(dealId)) },
      })
      // Accepting also creates records outside the intake, so their lists and counts go stale too.
      refresh('deals', 'contacts', 'companies', 'crm-counts', 'crm-activities')
    },
    meta: { failureTitle: t('salesIntake.notAccepted', 'No deal could be made from this email') },
  })
  const dismiss = useMutation({
    mutationFn: async ({ id, reason }: { id: string; reason?: string }) => {
      await backendClient.rpc('dismiss_sales_intake', { p_id: id, p_reason: reason }).throwOnError()
    },
    onSuccess: (_done, { id, reason }) => {
      // No reason means the mail was taken back, which needs no message and no undo.
      if (reason) {
        // Undo runs this same mutation without a reason, so it does not offer an undo of its own.
        const undo = { label: t('common:undo', 'Undo'), onClick: () => dismiss.mutate({ id }) }
        showToast({ title: t('salesIntake.dismissed', 'Email dismissed'), action: undo })
      }
      refresh()
    },
    meta: { failureTitle: t('salesIntake.notDismissed', 'The email could not be moved') },
  })
  const done = (work: Promise<unknown>) =>
    work.then(
      () => true,
      () => false,
    )
  return {
    accept: (id: string) => done(accept.mutateAsync(id)),
    dismiss: (id: string, reason: string) => done(dismiss.mutateAsync({ id, reason })),
    takeBack: (id: string) => done(dismiss.mutateAsync({ id })),
  }
}
