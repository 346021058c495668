import { queryOptions } from '@tanstack/react-query'
import { deleteRow } from '~/shared/records/changeRow'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'

export const departments = ['support', 'sales', 'marketing', 'finance', 'hr', 'operations'] as const
export type Department = (typeof departments)[number]

const columns = '*, mailbox:mail_mailboxes(id, email_address, display_name, mailbox_type, is_active)'
const mappings = () => backendClient.from('workspace_department_mailboxes')

async function readMailboxes(workspaceId: string, department: string | undefined, signal: AbortSignal) {
  let found = mappings().select(columns).eq('workspace_id', workspaceId)
  if (department) found = found.eq('department', department)
  const { data } = await found
    .order('is_primary', { ascending: false })
    .order('created_at')
    .abortSignal(signal)
    .throwOnError()
  return data
}

export type DepartmentMailbox = Awaited<ReturnType<typeof readMailboxes>>[number]

/** The mailboxes of a department, or of all, the first one before the others. */
export function departmentMailboxesQuery(workspaceId: string, department?: string) {
  return queryOptions({
    queryKey: ['department-mailboxes', workspaceId, department],
    queryFn: ({ signal }) => readMailboxes(workspaceId, department, signal),
    staleTime: 60_000,
  })
}

async function readActive(workspaceId: string, types: string[] | undefined, signal: AbortSignal) {
  let found = backendClient
    .from('mail_mailboxes')
    .select('id, email_address, display_name, mailbox_type, is_active')
    .eq('workspace_id', workspaceId)
    .eq('is_active', true)
  if (types) found = found.in('mailbox_type', types)
  const { data } = await found.order('email_address').abortSignal(signal).throwOnError()
  return data
}

/** Mailboxes that can serve a department: those that nobody has for themselves. */
export function eligibleMailboxesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-mailboxes', 'eligible', workspaceId],
    queryFn: ({ signal }) => readActive(workspaceId, ['shared', 'system'], signal),
    staleTime: 60_000,
  })
}

/** All mailboxes of the workspace. */
export function teamMailboxesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-mailboxes', 'all', workspaceId],
    queryFn: ({ signal }) => readActive(workspaceId, undefined, signal),
    staleTime: 60_000,
  })
}

export async function addDepartmentMailbox(workspace_id: string, department: string, mailbox_id: string) {
  const row = { workspace_id, department, mailbox_id, is_primary: false }
  const { data } = await mappings().insert(row).select(columns).single().throwOnError()
  return data
}

type Replies = { replyToOverride?: string | null; displayNameOverride?: string | null }

/** Makes a mailbox the first one of a department, in one step with the former. */
export async function setPrimaryDepartmentMailbox(
  workspaceId: string,
  { department, mailboxId, ...replies }: { department: string; mailboxId: string } & Replies,
) {
  const { data } = await backendClient
    .rpc('set_primary_department_mailbox', {
      p_workspace_id: workspaceId,
      p_department: department,
      p_mailbox_id: mailboxId,
      p_reply_to: replies.replyToOverride ?? undefined,
      p_display_name: replies.displayNameOverride ?? undefined,
    })
    .throwOnError()
  return data
}

export async function changeReplies(mappingId: string, { replyToOverride, displayNameOverride }: Replies) {
  const changes = { reply_to_override: replyToOverride || null, display_name_override: displayNameOverride || null }
  await mappings().update(changes).eq('id', mappingId).select('id').single().throwOnError()
}

/** A mailbox that the system makes; the same one for whoever asks again. */
export const provisionDepartmentMailbox = (workspaceId: string, department: string) =>
  callFunction('mail-admin', {
    action: 'provision_department_mailbox',
    workspaceId,
    data: { department },
  })

export const removeDepartmentMailbox = (mappingId: string): Promise<void> =>
  deleteRow('workspace_department_mailboxes', mappingId)

/** Who changed the mailboxes of departments, the latest first. */
export function mailboxHistoryQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['department-mailboxes', workspaceId, 'history'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('mail_audit_log')
        .select('id, action, created_at, actor_id, metadata, mailbox:mail_mailboxes(email_address)')
        .eq('workspace_id', workspaceId)
        .in('action', ['department_assigned', 'department_unassigned'])
        .order('created_at', { ascending: false })
        .limit(20)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}
