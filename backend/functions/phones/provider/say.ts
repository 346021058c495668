import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { letterIn } from '~/packages/core/languages/letterIn'
import { text, type Text } from '~/packages/core/text'

/** The voices that the provider has, by the country of the number. Others speak English. */
const voices: Record<string, string | undefined> = {
  NO: 'nb-NO',
  SE: 'sv-SE',
  DK: 'da-DK',
  FI: 'fi-FI',
  GB: 'en-GB',
  DE: 'de-DE',
  AT: 'de-DE',
  FR: 'fr-FR',
  ES: 'es-ES',
  MX: 'es-MX',
  IT: 'it-IT',
  NL: 'nl-NL',
  PL: 'pl-PL',
  PT: 'pt-PT',
  BR: 'pt-BR',
  JP: 'ja-JP',
  KR: 'ko-KR',
}
const voiceOf = (country: string | null | undefined) => voices[country ?? ''] ?? 'en-US'

/** Reads out what the company has written, in the voice of its country. */
export const say = (words: string, country: string | null | undefined): string =>
  `<Say language="${voiceOf(country)}">${escapeMarkup(words)}</Say>`

const sentences = {
  recorded: text('letters:call.recorded', 'This call is recorded.'),
  leaveMessage: text('letters:call.leaveMessage', 'Nobody can answer now. Leave a message after the tone.'),
  pressKey: text('letters:call.pressKey', 'Somebody calls your company. Press any key to take the call.'),
  code: text('letters:code.is', 'Your code is'),
  taken: text('letters:call.taken', 'Somebody else has taken this call.'),
} satisfies Record<string, Text>

/** What people hear from us on the phone, in the language of that voice. */
export function spoken(sentence: keyof typeof sentences, country: string | null | undefined, more = ''): string {
  const { key, english } = sentences[sentence]
  return say(letterIn(voiceOf(country)).t(key, english) + more, country)
}
