import { plainLetters } from '~/packages/core/languages/plainLetters'

const wordsOf = (text: string) =>
  plainLetters(text)
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '')

/** Where a digital card is that nobody has chosen an address for: by the name, or by the mailbox of somebody whose name has other letters. */
export const cardAddress = (name: string | null, email: string | null): string =>
  wordsOf(name ?? '') || wordsOf(email?.split('@')[0] ?? '')
