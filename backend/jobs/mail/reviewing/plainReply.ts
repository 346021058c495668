import { givenName } from '~/packages/core/mail/fillNames'
import { wishIn } from '~/packages/core/mail/wishIn'

const norwegian = /(?<!\p{L})(?:hei|ikke|jeg|dere|og|takk|hilsen|kan du)(?!\p{L})/iu

type Answered = { text: string; from: string | null; address?: string | null; ownName: string }

/** A short reply that promises nothing, for when no AI writes one. In the language of the mail, as far as that is one of ours. */
export function plainReply({ text, from, address, ownName }: Answered): string {
  const name = givenName(from, address)
  const { deadline, asks } = wishIn(text)
  const words = norwegian.test(text.slice(0, 2000))
    ? {
        hello: 'Hei',
        said: asks ? 'Takk for spørsmålet. Kan du fortelle litt mer om hva du trenger?' : 'Takk for meldingen.',
        when: 'Når trenger du svar senest?',
        end: 'Vennlig hilsen',
      }
    : {
        hello: 'Hello',
        said: asks
          ? 'Thank you for your question. Could you tell me a little more about what you need?'
          : 'Thank you for your message.',
        when: 'By when do you need an answer?',
        end: 'Kind regards',
      }
  const greeting = `${[words.hello, name].filter(Boolean).join(' ')},`
  return [greeting, deadline ? words.said : `${words.said} ${words.when}`, [`${words.end},`, ownName].join('\n')].join(
    '\n\n',
  )
}
