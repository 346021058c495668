import type { QueryClient } from '@tanstack/react-query'
import { conversationQuery, messagesOf } from './conversation'
import { writeMail, type MailToWrite } from '~/shared/mail/writeMail'

/** Begins an answer to a message from any page. What is given stands there from the start, or a draft by AI. */
export async function beginAnswer(
  queryClient: QueryClient,
  messageId: string,
  start: Partial<MailToWrite> = {},
  how?: Parameters<typeof writeMail>[1],
) {
  const conversation = await queryClient.fetchQuery(conversationQuery(messageId))
  const message = conversation && messagesOf(conversation).messages.find(({ id }) => id === messageId)
  if (!message) throw new Error('This message no longer exists')
  const [{ answerTo }, { readToQuote }] = await Promise.all([
    import('~/modules/mail/reading/answers'),
    import('~/modules/mail/reading/mailData'),
  ])
  const said = await readToQuote(queryClient, messageId)
  writeMail({ ...answerTo(message, said, []), ...start }, how)
}
