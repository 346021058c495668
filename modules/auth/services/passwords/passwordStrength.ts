import { text, type Text } from '~/packages/core/text'

export const shortestPassword = 8

/** One point each for length, more length, a capital, a digit and a sign. */
export function passwordScore(password: string): number {
  const merits = [
    password.length >= shortestPassword,
    password.length >= 12,
    /[A-Z]/.test(password),
    /[0-9]/.test(password),
    /[^A-Za-z0-9]/.test(password),
  ]
  return merits.filter(Boolean).length
}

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
