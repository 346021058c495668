import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The person's own signatures in a workspace. */
export function ownSignaturesQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['mail-signatures', 'mine', workspaceId, userId],
    queryFn: async ({ signal }) => {
      const own = backendClient.from('mail_signatures').select().eq('workspace_id', workspaceId).eq('user_id', userId)
      const { data } = await own.order('sort_order').order('created_at').abortSignal(signal).throwOnError()
      return data
    },
  })
}

/** The signatures of the company, in the order in which they stand in a mail. */
export function companySignaturesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-signatures', 'company', workspaceId],
    queryFn: async ({ signal }) => {
      const all = backendClient.from('workspace_signature_templates').select().eq('workspace_id', workspaceId)
      const { data } = await all.order('sort_order').order('created_at').abortSignal(signal).throwOnError()
      return data
    },
  })
}

/** What the company adds to the mail that the person writes from a mailbox. */
export function signaturePoliciesQuery(workspaceId: string, mailboxId?: string) {
  return queryOptions({
    queryKey: ['mail-signatures', 'policies', workspaceId, mailboxId],
    queryFn: async ({ signal }) => {
      const asked = { p_workspace_id: workspaceId, p_mailbox_id: mailboxId }
      const { data } = await backendClient.rpc('my_signature_policies', asked).abortSignal(signal).throwOnError()
      return data
    },
  })
}

/** From where the person may write, the own mailbox first. */
export function ownMailboxesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-mailboxes', 'mine', workspaceId],
    queryFn: async ({ signal }) => {
      const asked = { p_workspace_id: workspaceId }
      const { data } = await backendClient.rpc('my_mailboxes', asked).abortSignal(signal).throwOnError()
      return data
    },
  })
}
