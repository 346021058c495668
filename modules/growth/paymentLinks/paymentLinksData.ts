import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

export type PaymentLink = Database['public']['Tables']['payment_links']['Row']

const paymentLinksQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['payment-links', workspaceId],
    queryFn: (): Promise<PaymentLink[]> =>
      fetchAllRows(() =>
        backendClient
          .from('payment_links')
          .select()
          .eq('workspace_id', workspaceId)
          .order('created_at', { ascending: false }),
      ),
    enabled: workspaceId !== '',
  })

/** The payment links of the workspace, the newest first. */
export const usePaymentLinks = () => useQuery(paymentLinksQuery(useWorkspaceId()))

export type NewPaymentLink = { id: string; name: string; description: string | null; amount: number; currency: string }

export function usePaymentLinkChanges() {
  const { t } = useTranslation('payLinks')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['payment-links'] })
  const createPaymentLink = useMutation({
    mutationFn: (link: NewPaymentLink) => callFunction('stripe-create-payment-link', { ...link, workspaceId }),
    onSuccess: refresh,
    meta: { failureTitle: t('notCreated', 'Failed to create payment link') },
  })
  /** Off means that no money is taken any more, so it shows once the other side has said so. */
  const setPaymentLinkActive = useMutation({
    mutationFn: ({ id, isActive }: { id: string; isActive: boolean }) =>
      callFunction('stripe-switch-payment-link', { id, isActive }),
    onSettled: refresh,
    meta: { failureTitle: t('notChanged', 'Failed to update') },
  })
  return { createPaymentLink, setPaymentLinkActive }
}
