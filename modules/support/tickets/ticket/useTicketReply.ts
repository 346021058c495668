import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { letterIn } from '~/packages/core/languages/letterIn'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { supportSettingsQuery } from '~/modules/support/tickets/settings/supportSettings'
import { storeAttachments } from '~/modules/support/tickets/storeAttachments'
import { conversationOf } from './conversation'
import { detectLanguageCode } from './language'
import { normalizeReplyDraft } from './replyDraft'
import type { TicketDetail } from './ticketDetail'
import { ticketAddressee } from './ticketAddressee'

type Answer = { bodyText: string; files: File[] }

/** Answers a ticket by the way it came: on the service where the customer wrote, else by mail. */
export function useTicketReply(ticket: TicketDetail) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  /** What was tried last: sent again after a lost connection it arrives once, and with other words it is another answer. */
  const [tried, setTried] = useState<Answer & { id: string }>()
  const { address, service } = ticketAddressee(ticket)
  const send = useMutation({
    mutationFn: async ({ bodyText, files }: Answer) => {
      const ticketId = ticket.id
      const isSame = tried?.bodyText === bodyText && tried.files === files
      const replyId = isSame ? tried.id : crypto.randomUUID()
      setTried({ bodyText, files, id: replyId })
      const isAnswer = ({ event_type, actor_type }: TicketDetail['events'][number]) =>
        event_type === 'reply' && actor_type === 'user'
      const seen = ticket.events.filter(isAnswer).length
      if (service) return callFunction('support-social-reply', { ticketId, message: bodyText, replyId, seen })
      if (!address) throw new Error(t('tickets.noCustomerEmail', 'No customer email on file for this ticket'))
      const subject = `Re: [${ticket.ticket_number ?? ''}] ${ticket.subject}`.trim()
      return callFunction('support-send-reply', {
        ticketId,
        workspaceId: ticket.workspace_id,
        to: address,
        subject,
        bodyText,
        attachments: await storeAttachments(files, ticket.workspace_id, ticketId),
        replyId,
        seen,
      })
    },
    // The composer says why, beside the text that stays.
    meta: { tellsFailure: true },
    // What a colleague has answered meanwhile.
    onError: () => queryClient.invalidateQueries({ queryKey: ['support-ticket-detail', ticket.id] }),
    onSuccess: async () => {
      setTried(undefined)
      await queryClient.invalidateQueries({ queryKey: ['support-ticket-detail', ticket.id] })
      const title = service
        ? t('i18n.messageSent', 'Message sent')
        : t('tickets.infoRequestSentToast', 'Reply sent to customer')
      showToast({ title })
      void queryClient.invalidateQueries({ queryKey: ['support-tickets-paginated'] })
    },
  })
  return send
}

const gateway = createAIGatewayClient()

/** What the chosen folders of the knowledge base say about a question; nothing where none is chosen. */
async function knownAbout(queryClient: QueryClient, workspace_id: string, question: string): Promise<string> {
  const { knowledge_folder_ids: folder_ids } = await queryClient.fetchQuery(supportSettingsQuery(workspace_id))
  if (folder_ids.length === 0) return ''
  const asked = { workspace_id, question: question.slice(0, 1000), limit: 6, for_everyone: true, folder_ids }
  const { passages } = await callFunction('knowledge-search', asked)
  return passages.map(({ title, body }) => `${title}:\n${body}`).join('\n\n')
}

/** Has an answer drafted from what was written so far. */
export function useReplyDraft(ticket: TicketDetail) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const agentName = useOmnarSession().session?.display_name ?? ''
  return useMutation({
    mutationFn: async () => {
      const messages = conversationOf(ticket).flatMap((line) =>
        line.kind === 'message'
          ? [{ role: line.isOurs ? ('assistant' as const) : ('user' as const), content: line.text }]
          : [],
      )
      const asked = messages.findLast(({ role }) => role === 'user')?.content ?? ''
      const known = await knownAbout(queryClient, ticket.workspace_id, `${ticket.subject} ${asked}`)
      const task = `You answer a customer's request “${ticket.subject}” for ${agentName}. Write only the email, short and friendly, in the customer's language. Promise nothing that was not said.`
      const system = known ? `${task} Say only what the question needs of what the company knows:\n\n${known}` : task
      const drafting = gateway.complete({
        feature: 'write-ticket-reply',
        messages: [{ role: 'system', content: system }, ...messages],
        isForCompany: true,
      })
      const answered = await unlessNoProvider(drafting)
      if (!answered) throw new Error(t('noProvider', 'AI is not available here yet'))
      const { language, t: say } = letterIn(detectLanguageCode(answered.content)?.toLowerCase())
      await textsHere(language, 'letters')
      return normalizeReplyDraft(answered.content, ticketAddressee(ticket).name, agentName, say)
    },
    meta: { tellsFailure: true },
    onError: (error) =>
      showToast({ kind: 'error', title: t('noDraft', 'No reply could be drafted'), text: reasonOf(error) }),
  })
}
