import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { ofCustomers } from '~/shared/feedback/productReports'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'

export const supportInboxQueries = ['support-inbox', 'support-inbox-unread']

const mails = () => backendClient.from('support_inbound_emails')

/** How many mails nobody has read that belong to no ticket. */
export const supportInboxUnreadQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['support-inbox-unread', workspaceId],
    queryFn: async ({ signal }) => {
      const unread = mails().select('id', { count: 'exact', head: true }).eq('workspace_id', workspaceId)
      const waiting = unread.eq('status', 'active').is('linked_ticket_id', null).eq('is_read', false)
      return (await waiting.abortSignal(signal).throwOnError()).count ?? 0
    },
    enabled: workspaceId !== '',
    refetchInterval: 60_000,
  })

/** All mails that wait for a decision, the newest first. */
export const supportInboxQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['support-inbox', workspaceId],
    queryFn: ({ signal }) =>
      fetchAllRows(() =>
        mails()
          .select(
            'id, subject, from_name, from_address, preview, received_at, is_read, message:mail_messages(attachment_count)',
          )
          .eq('workspace_id', workspaceId)
          .eq('status', 'active')
          .is('linked_ticket_id', null)
          .order('received_at', { ascending: false })
          .order('id')
          .abortSignal(signal),
      ),
    enabled: workspaceId !== '',
  })
export type SupportMail = AnswerOf<typeof supportInboxQuery>[number]

export const mailTextQuery = (id: string) =>
  queryOptions({
    queryKey: ['support-inbox', 'text', id],
    queryFn: async ({ signal }) =>
      (await mails().select('body_text').eq('id', id).abortSignal(signal).maybeSingle().throwOnError()).data
        ?.body_text ?? '',
  })

export async function changeMail(id: string, changes: { is_read?: boolean; status?: string }): Promise<void> {
  await mails().update(changes).eq('id', id).select('id').single().throwOnError()
}

/** Makes a ticket of a mail, or adds it to one. */
export const fileMail = (email_id: string, ticket_id?: string) =>
  callFunction('support-file-email', { email_id, ticket_id })

/** Open tickets for a mail: those with these words, else the latest, its sender's before all others. */
export async function findOpenTickets(
  workspaceId: string,
  sender: string | null,
  text: string,
  signal: AbortSignal,
): Promise<Option[]> {
  const open = backendClient
    .from('hub_support_tickets')
    .select('id, subject, ticket_number, customer_name, customer_email, contact:hub_contacts(full_name, email)')
    .eq('workspace_id', workspaceId)
    .or(ofCustomers)
    .not('status', 'in', '(resolved,closed)')
    .ilike('search_text', `%${literal(text.toLowerCase())}%`)
  const { data } = await open.order('created_at', { ascending: false }).limit(20).abortSignal(signal).throwOnError()
  const isTheirs = ({ customer_email, contact }: (typeof data)[number]) =>
    Boolean(sender) && [customer_email, contact?.email].some((one) => one?.toLowerCase() === sender?.toLowerCase())
  return data
    .toSorted((one, other) => Number(isTheirs(other)) - Number(isTheirs(one)))
    .map((ticket) => ({
      value: ticket.id,
      label: ticket.subject,
      note: [ticket.ticket_number, ticket.customer_name ?? ticket.contact?.full_name].filter(Boolean).join(' · '),
    }))
}
