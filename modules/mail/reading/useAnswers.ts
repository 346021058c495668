import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { writeMail } from '~/modules/mail/services/writeMail'
import { addressesOf, answerTo, forwardOf, senderOf } from './answers'
import { bodyQuery, type Message } from './mailData'
import { useWholeTime } from './MailTime'

/** Begins answers to messages, with what they answer below the text. */
export function useAnswers(own: string[]) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const timeOf = useWholeTime()
  const wordsFor = (message: Message) => {
    const time = timeOf(message.sent_at ?? message.received_at)
    const name = senderOf(message)
    const to = addressesOf(message.to_addresses)
      .map(({ email }) => email)
      .join(', ')
    return {
      wrote: t('quote.wrote', '{{name}} wrote on {{time}}:', { name, time }),
      forwarded: [
        t('quote.forwarded', 'Forwarded message'),
        t('quote.from', 'From: {{name}} <{{address}}>', { name, address: message.from_address }),
        t('quote.date', 'Date: {{time}}', { time }),
        t('quote.subject', 'Subject: {{subject}}', { subject: message.subject }),
        t('quote.to', 'To: {{addresses}}', { addresses: to }),
      ].join('\n'),
    }
  }
  // Without a connection the answer begins without the quotation.
  const bodyOf = ({ id }: Message) => queryClient.ensureQueryData(bodyQuery(id)).catch(() => undefined)
  const reply = async (message: Message, toAll = false) =>
    writeMail(answerTo(message, await bodyOf(message), wordsFor(message), own, toAll))
  return {
    reply: (message: Message) => void reply(message),
    replyAll: (message: Message) => void reply(message, true),
    forward: async (message: Message) => writeMail(forwardOf(message, await bodyOf(message), wordsFor(message))),
  }
}

export type Answering = ReturnType<typeof useAnswers>
