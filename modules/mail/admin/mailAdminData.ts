import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'

/** What the console shows begins with this name. */
const key = 'mail-admin'

/** The mailboxes with what they store, and from where mail could not be delivered. */
export const overviewQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: [key, 'overview', workspaceId],
    queryFn: () => callFunction('mail-admin', { action: 'read_overview', workspaceId }, 'overview'),
    enabled: workspaceId !== '',
  })

export const groupsQuery = (workspaceId: string) =>
  backendQuery([key, 'groups', workspaceId], () =>
    backendClient.from('mail_groups').select('*').eq('workspace_id', workspaceId).order('name').order('id'),
  )

export type MailGroup = AnswerOf<typeof groupsQuery>[number]

export const aliasesQuery = (workspaceId: string) =>
  backendQuery([key, 'aliases', workspaceId], () =>
    backendClient
      .from('mail_aliases')
      .select('id, email_address, created_at, mailbox:mail_mailboxes(id, email_address)')
      .eq('workspace_id', workspaceId)
      .order('email_address'),
  )

export type MailAlias = AnswerOf<typeof aliasesQuery>[number]

/** Whom the shared mailboxes name. Those that name nobody are read by the whole team. */
export const sharedMembersQuery = (workspaceId: string) =>
  backendQuery([key, 'shared', workspaceId], () =>
    backendClient.from('mail_shared_mailbox_members').select('mailbox_id, user_id').eq('workspace_id', workspaceId),
  )

export type MailAuditPage = { actionFilter?: string; page?: number; pageSize?: number }

/** One page of what was done with the company's mail, the latest first. */
export const auditQuery = (workspaceId: string, { actionFilter, page = 0, pageSize = 50 }: MailAuditPage) =>
  queryOptions({
    queryKey: ['mail-audit-log', workspaceId, actionFilter ?? null, page, pageSize],
    queryFn: async ({ signal }) => {
      let rows = backendClient
        .from('mail_audit_log')
        .select('*, mailbox:mail_mailboxes(email_address)', { count: 'exact' })
        .eq('workspace_id', workspaceId)
      if (actionFilter) rows = rows.eq('action', actionFilter)
      const { data, count } = await rows
        .order('created_at', { ascending: false })
        .order('id')
        .range(page * pageSize, (page + 1) * pageSize - 1)
        .abortSignal(signal)
        .throwOnError()
      return { entries: data, total: count ?? 0 }
    },
    enabled: workspaceId !== '',
  })

export type MailAuditEntry = AnswerOf<typeof auditQuery>['entries'][number]
