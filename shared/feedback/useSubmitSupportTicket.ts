import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { addressWithoutSecrets } from '~/packages/core/errors/addressWithoutSecrets'
import { callFunction } from '~/packages/db/callFunction'
import { collectDeviceInfo, collectNativeShellInfo } from './deviceInfo'
import type { FeedbackConfig } from './feedbackConfig'
import type { FeedbackPlace, SupportAttachments, SupportTicketRequest } from './supportRequest'
import { supportTicketContext } from './supportTicketContext'
import { uploadFeedbackAttachments } from './uploadFeedbackAttachments'

export const mySupportTickets = 'my-support-tickets'

export type SentTicket = { ticketNumber: string; lostFiles: number }

const countOf = ({ files = [], ...others }: SupportAttachments) => files.length + Object.keys(others).length

/** Where and on what the person works, as far as the workspace wants to know. */
async function collectClientContext({ capture }: FeedbackConfig) {
  const native = await collectNativeShellInfo()
  return {
    pageUrl: capture.pageUrl ? addressWithoutSecrets(location.href) : undefined,
    locale: capture.locale ? navigator.language : undefined,
    timezone: capture.timezone ? Intl.DateTimeFormat().resolvedOptions().timeZone : undefined,
    device: capture.deviceInfo ? { ...native, ...collectDeviceInfo(capture) } : undefined,
  }
}

async function submit(
  { attachments, ...request }: SupportTicketRequest,
  config: FeedbackConfig,
  place: FeedbackPlace,
  isOfEditor: boolean,
): Promise<SentTicket> {
  const [stored, { pageUrl, locale, timezone, device }] = await Promise.all([
    attachments ? uploadFeedbackAttachments(attachments, config) : [],
    collectClientContext(config),
  ])
  const { subject, description, type, feedbackType, priority } = request
  const lostFiles = attachments ? countOf(attachments) - stored.length : 0
  if (place === 'team') {
    const { ticket } = await callFunction('support-internal-ingest', {
      type: feedbackType,
      subject,
      description,
      priority,
      page: pageUrl ? { url: pageUrl, title: document.title } : undefined,
      device,
      locale,
      timezone,
      attachments: stored,
    })
    return { ticketNumber: ticket.ticket_number, lostFiles }
  }
  const { ticket_number } = await callFunction('submit-support-ticket', {
    subject,
    comment: description,
    type,
    feedback_type: feedbackType,
    priority,
    user_locale: locale,
    session_info: {
      page_url: pageUrl,
      user_agent: config.capture.userAgent ? navigator.userAgent : undefined,
      timezone,
      ...(isOfEditor && supportTicketContext()),
    },
    device,
    attachments: stored,
  })
  return { ticketNumber: ticket_number, lostFiles }
}

/** Files a request with support or with the own team, in the name of the signed-in person. */
export function useSubmitSupportTicket(config: FeedbackConfig, place: FeedbackPlace = 'product', isOfEditor = false) {
  const { t } = useTranslation('feedback')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (request: SupportTicketRequest) => submit(request, config, place, isOfEditor),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: [mySupportTickets] }),
    meta: { failureTitle: t('failed', 'Your report could not be sent') },
  })
}
