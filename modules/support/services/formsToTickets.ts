import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'

/** What came in by the forms of a workspace, and no ticket was made of yet. */
export const unansweredQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['form-submissions', 'unanswered', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_form_submissions')
        .select('id, created_at, sender_name, sender_email, form:hub_contact_forms(name)')
        .eq('workspace_id', workspaceId)
        .is('ticket_id', null)
        .is('is_spam', false)
        .order('created_at', { ascending: false })
        .limit(100)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })

/** Makes a ticket of what somebody has sent, once, and answers its id. */
export function useFormToTicket() {
  const { t } = useTranslation('forms')
  const queryClient = useQueryClient()
  const refreshTable = useTableRefresh()
  return useMutation({
    mutationFn: async (id: string) => {
      const { data } = await backendClient.rpc('ticket_of_submission', { p_id: id }).throwOnError()
      return data
    },
    onSettled: () =>
      Promise.all([
        queryClient.invalidateQueries({ queryKey: ['form-submissions'] }),
        refreshTable('hub_support_tickets'),
      ]),
    meta: { failureTitle: t('noTicket', 'No ticket could be made from it') },
  })
}

/** Makes a deal of what somebody has sent, once, with their contact and company. */
export function useFormToDeal() {
  const { t } = useTranslation('forms')
  const queryClient = useQueryClient()
  const refreshTable = useTableRefresh()
  return useMutation({
    mutationFn: async (id: string) => {
      const { data } = await backendClient.rpc('deal_of_submission', { p_id: id }).throwOnError()
      return data
    },
    onSettled: () =>
      Promise.all([
        queryClient.invalidateQueries({ queryKey: ['form-submissions'] }),
        refreshTable('hub_deals'),
        refreshTable('hub_contacts'),
        refreshTable('hub_companies'),
      ]),
    meta: { failureTitle: t('noDeal', 'No deal could be made from it') },
  })
}
