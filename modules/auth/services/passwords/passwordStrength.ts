import { text, type Text } from '~/packages/core/text'

export const shortestPassword = 8

/** What makes a password hard to guess. */
export const passwordRules: { label: Text; isMet: (password: string) => boolean }[] = [
  {
    label: text('login:passwordRules.length', 'At least 8 characters'),
    isMet: (word) => word.length >= shortestPassword,
  },
  { label: text('login:passwordRules.longer', '12 or more are better'), isMet: (word) => word.length >= 12 },
  { label: text('login:passwordRules.capital', 'A capital letter'), isMet: (word) => /\p{Lu}/u.test(word) },
  { label: text('login:passwordRules.digit', 'A digit'), isMet: (word) => /\p{Nd}/u.test(word) },
  {
    label: text('login:passwordRules.sign', 'A symbol such as ! or ?'),
    isMet: (word) => /[^\p{L}\p{M}\p{N}]/u.test(word),
  },
]

/** One point for each. */
export const passwordScore = (password: string): number => passwordRules.filter(({ isMet }) => isMet(password)).length

/** What is said of each score, and its colour. */
export const strengths: Record<number, { label: Text; bar: string } | undefined> = {
  1: { label: text('common:passwordMeter.strength.weak', 'Weak'), bar: 'bg-red' },
  2: { label: text('common:passwordMeter.strength.fair', 'Fair'), bar: 'bg-orange' },
  3: { label: text('common:passwordMeter.strength.good', 'Good'), bar: 'bg-amber' },
  4: { label: text('common:passwordMeter.strength.strong', 'Strong'), bar: 'bg-green' },
  5: { label: text('common:passwordMeter.strength.veryStrong', 'Very strong'), bar: 'bg-green-text' },
}

export type PasswordProblem = 'short' | 'different'

export function newPasswordProblem(password: string, repeated: string): PasswordProblem | undefined {
  if (password.length < shortestPassword) return 'short'
  return password === repeated ? undefined : 'different'
}
