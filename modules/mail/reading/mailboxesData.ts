/*
 * Deletes a mailbox through a server function, and reads the mailboxes of a workspace together
 * with their storage figures. The query joins two answers by mailbox id, so that a caller gets
 * both in one row.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'

export const deleteMailbox = (workspaceId: string, mailboxId: string) =>
  callFunction('mail-admin', { action: 'delete_mailbox', workspaceId, data: { mailboxId } })

export type StoredMailbox = Database['public']['Tables']['mail_mailboxes']['Row'] & {
  messages: number
  usedBytes: number
}

/** The mailboxes that the person may look after, with how much they hold. */
export function mailboxStorageQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-storage', workspaceId],
    queryFn: async ({ signal }): Promise<StoredMailbox[]> => {
      // The two requests run side by side and share one signal. Either one failing fails the whole
      // query.
      const [{ data: mailboxes }, { data: storage }] = await Promise.all([
        backendClient
          .from('mail_mailboxes')
          .select()
          .eq('workspace_id', workspaceId)
          .order('created_at')
          .order('email_address')
          .abortSignal(signal)
          .throwOnError(),
        backendClient.rpc('mailbox_storage', { p_workspace_id: workspaceId }).abortSignal(signal).throwOnError(),
      ])
      return mailboxes.flatMap((mailbox) => {
        const found = storage.find(({ mailbox_id }) => mailbox_id === mailbox.id)
        // A mailbox without storage figures is left out, not listed with zero.
        return found ? [{ ...mailbox, messages: found.messages, usedBytes: found.used_bytes }] : []
      })
    },
  })
}
