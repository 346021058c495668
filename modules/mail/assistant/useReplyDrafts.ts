import { useMutation, useQueryClient } from '@tanstack/react-query'
import { beginAnswer } from '~/modules/mail/services/beginAnswer'
import { writeMail } from '~/shared/mail/writeMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textToHtml } from '~/packages/core/markup/textToHtml'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { payloadOf, replyOf, type EaAction } from './assistant'
import { findBegunAnswer } from './assistantData'
import { useProposalRefresh } from './useProposalRefresh'

/** Replies that the assistant has drafted: people change them, or send them as they are. */
export function useReplyDrafts(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const refresh = useProposalRefresh()

  /** Opens the reply to be changed and sent. It stays a proposal until it is on its way. */
  const openDraft = useMutation({
    mutationFn: async (action: EaAction) => {
      const header = action.message?.message_id_header
      const begun = header && (await findBegunAnswer(mailboxId, header))
      if (begun) return writeMail({ draftId: begun })
      const { to, text } = replyOf(action)
      return beginAnswer(queryClient, action.message_id ?? '', { ...(to && { to }), body: textToHtml(text) })
    },
    meta: { failureTitle: t('notAnswered', 'The reply could not be started') },
  })

  /** Sends the reply as it is shown. The backend settles the proposal with it: one that is refused waits on. */
  const approveDraft = useMutation({
    mutationFn: async (action: EaAction) => {
      const { to, subject, text } = replyOf(action)
      if (!to) throw new Error('No recipient on this draft')
      const header = action.message?.message_id_header ?? undefined
      const begun = header && (await findBegunAnswer(mailboxId, header))
      if (begun) {
        // Somebody has changed it: that is what they mean to send.
        writeMail({ draftId: begun })
        return undefined
      }
      return callFunction('mail-send', {
        workspaceId: action.workspace_id,
        mailboxId: action.mailbox_id,
        // The same reply goes out once, from however many windows. After a failure it is another one.
        requestId: payloadOf(action).problem === undefined ? action.id : crypto.randomUUID(),
        to: [to],
        subject,
        bodyHtml: textToHtml(text),
        bodyText: text,
        inReplyToHeader: header,
      })
    },
    onSuccess: (sent) => {
      if (sent) showToast({ title: t('ea.sent', 'Reply sent') })
    },
    onSettled: refresh,
    // It stands beside the reply.
    meta: { tellsFailure: true },
  })

  return { openDraft, approveDraft }
}
