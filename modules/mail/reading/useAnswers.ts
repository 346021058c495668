import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { fillNames, givenName } from '~/packages/core/mail/fillNames'
import { writeMail, type MailToWrite } from '~/modules/mail/services/writeMail'
import { writeMoment } from '~/shared/ui/times'
import { typeAhead } from '~/shared/writing/typeAhead'
import { addressesOf, answerTo, forwardOf, senderOf } from './answers'
import { bodyQuery, type Message } from './mailData'

/** Begins answers to messages, with what they answer below the text. */
export function useAnswers(own: string[]) {
  const { t, i18n } = useTranslation('comms')
  const queryClient = useQueryClient()
  const wordsFor = (message: Message) => {
    const time = writeMoment(message.sent_at ?? message.received_at, i18n.language)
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
  const begin = async (
    message: Message,
    mailFor: (said: Awaited<ReturnType<typeof bodyOf>>) => MailToWrite,
    isDrafted = false,
  ) => {
    typeAhead()
    writeMail(mailFor(await bodyOf(message)), { isDrafted })
  }
  const reply = (message: Message, { toAll = false, isDrafted = false } = {}) =>
    void begin(message, (said) => answerTo(message, said, wordsFor(message), own, toAll), isDrafted)
  return {
    reply: (message: Message) => reply(message),
    replyAll: (message: Message) => reply(message, { toAll: true }),
    /** Begins a reply with a proposal of what it could say. */
    draftReply: (message: Message) => reply(message, { isDrafted: true }),
    /** Begins a reply with a text in which the other person may be named. */
    replyWith: (message: Message, text: string) =>
      void begin(message, (said) => {
        const name = message.is_outbound ? '' : givenName(senderOf(message))
        const lines = fillNames(text, { name }).split('\n')
        const body = lines.map((line) => `<p>${escapeMarkup(line)}</p>`).join('')
        return { ...answerTo(message, said, wordsFor(message), own), body }
      }),
    forward: (message: Message) => void begin(message, (said) => forwardOf(message, said, wordsFor(message))),
  }
}

export type Answering = ReturnType<typeof useAnswers>
