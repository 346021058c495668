import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** The accounts that the person has connected, the first one before the others. */
export const mailAccountsQuery = (workspaceId: string) =>
  backendQuery(['mail-accounts', workspaceId], () =>
    backendClient
      .from('mail_email_accounts')
      .select('id, provider, email_address, sync_status, last_synced_at, unread_mails, mailbox_id')
      .eq('omnar_tenant_id', workspaceId)
      .order('created_at'),
  )

export type MailAccount = AnswerOf<typeof mailAccountsQuery>[number]
