import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

const rows = () => backendClient.from('mail_mailbox_integrations')

const integrationQuery = (workspaceId: string, mailboxId: string) =>
  queryOptions({
    queryKey: ['mailbox-integration', workspaceId, mailboxId],
    queryFn: async ({ signal }) => {
      const own = rows().select('auto_create_tickets').eq('mailbox_id', mailboxId)
      return (await own.abortSignal(signal).maybeSingle().throwOnError()).data?.auto_create_tickets ?? false
    },
    enabled: workspaceId !== '' && mailboxId !== '',
  })

/** What becomes by itself of the mail that a mailbox gets. */
export function useMailboxIntegration(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const query = integrationQuery(workspaceId, mailboxId)
  const { data: makesTickets = false, isLoading } = useQuery(query)
  const update = useMutation({
    mutationFn: async (changes: { auto_create_tickets: boolean }) => {
      if (!workspaceId || !mailboxId) throw new Error('No mailbox selected')
      const row = { ...changes, workspace_id: workspaceId, mailbox_id: mailboxId }
      await rows().upsert(row, { onConflict: 'mailbox_id' }).throwOnError()
    },
    meta: { failureTitle: t('inboundAutomation.saveFailed', 'Failed to update mailbox settings') },
    onSettled: () =>
      Promise.all([
        queryClient.invalidateQueries(query),
        queryClient.invalidateQueries({ queryKey: ['mail-mailboxes'] }),
      ]),
  })
  return { makesTickets, isLoading, update }
}
