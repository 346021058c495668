import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { addressWithoutSecrets } from '~/packages/core/errors/addressWithoutSecrets'
import { callFunction } from '~/packages/db/callFunction'
import { collectDeviceInfo, collectNativeShellInfo } from './deviceInfo'
import type { FeedbackConfig } from './feedbackConfig'
import type { SupportAttachments, SupportTicketRequest } from './supportRequest'
import { uploadFeedbackAttachments } from './uploadFeedbackAttachments'

export const mySupportTickets = 'my-support-tickets'

const countOf = ({ files = [], ...others }: SupportAttachments) => files.length + Object.keys(others).length

async function submit({ attachments, ...request }: SupportTicketRequest, config: FeedbackConfig) {
  const { capture } = config
  const [stored, native] = await Promise.all([
    attachments ? uploadFeedbackAttachments(attachments, config) : [],
    collectNativeShellInfo(),
  ])
  const { ticket_number } = await callFunction<{ ticket_number: string }>('submit-support-ticket', {
    subject: request.subject,
    comment: request.description,
    type: request.type,
    feedback_type: request.feedbackType,
    priority: request.priority,
    user_locale: capture.locale ? navigator.language : undefined,
    session_info: {
      page_url: capture.pageUrl ? addressWithoutSecrets(location.href) : undefined,
      user_agent: capture.userAgent ? navigator.userAgent : undefined,
      timezone: capture.timezone ? Intl.DateTimeFormat().resolvedOptions().timeZone : undefined,
    },
    device: capture.deviceInfo ? { ...collectDeviceInfo(capture), ...native } : undefined,
    attachments: stored,
  })
  return { ticketNumber: ticket_number, lostFiles: attachments ? countOf(attachments) - stored.length : 0 }
}

/** Files a request with support, in the name of the signed-in person. */
export function useSubmitSupportTicket(config: FeedbackConfig) {
  const { t } = useTranslation('feedback')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (request: SupportTicketRequest) => submit(request, config),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: [mySupportTickets] }),
    meta: { failureTitle: t('failed', 'Your report could not be sent') },
  })
}
