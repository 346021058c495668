import { useQueryClient } from '@tanstack/react-query'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { fillNames, givenName } from '~/packages/core/mail/fillNames'
import { writeMail, type MailToWrite } from '~/shared/mail/writeMail'
import { typeAhead } from '~/shared/writing/typeAhead'
import type { Message } from '~/modules/mail/services/conversation'
import { answerTo, forwardOf, senderOf } from './answers'
import { mailboxAliasesQuery, readToQuote } from './mailData'

/** Begins answers to messages, with what they answer below the text. */
export function useAnswers(own: string[], canAnswer = true) {
  const queryClient = useQueryClient()
  const bodyOf = ({ id }: Message) => readToQuote(queryClient, id)
  const aliasesOf = ({ mailbox_id }: Message) =>
    queryClient.ensureQueryData({ ...mailboxAliasesQuery(mailbox_id), networkMode: 'always' }).catch(() => [])
  const begin = async (
    message: Message,
    mailFor: (said: Awaited<ReturnType<typeof bodyOf>>, mine: string[]) => MailToWrite,
    isDrafted = false,
  ) => {
    typeAhead()
    const [said, aliases] = await Promise.all([bodyOf(message), aliasesOf(message)])
    writeMail(mailFor(said, [...own, ...aliases.map(({ email_address }) => email_address)]), { isDrafted })
  }
  const reply = (message: Message, { toAll = false, isDrafted = false } = {}) =>
    canAnswer && void begin(message, (said, mine) => answerTo(message, said, mine, toAll), isDrafted)
  return {
    /** Not where others answer, and the person only reads along. */
    canAnswer,
    reply: (message: Message) => reply(message),
    replyAll: (message: Message) => reply(message, { toAll: true }),
    /** Begins a reply with a proposal of what it could say. */
    draftReply: (message: Message) => reply(message, { isDrafted: true }),
    /** Begins a reply with a text in which the other person may be named. */
    replyWith: (message: Message, text: string) =>
      canAnswer &&
      void begin(message, (said) => {
        const name = message.is_outbound ? '' : givenName(senderOf(message), message.from_address)
        const lines = fillNames(text, { name }).split('\n')
        const body = lines.map((line) => `<p>${escapeMarkup(line)}</p>`).join('')
        return { ...answerTo(message, said, own), body }
      }),
    forward: (message: Message) => void begin(message, (said) => forwardOf(message, said)),
  }
}

export type Answering = ReturnType<typeof useAnswers>
