/*
 * Defines what a new password must fulfil, as one list that serves both the display and the check.
 */
import { text, type Text } from '~/packages/core/text'

/** Letters of scripts without capitals count as both kinds. */
export const passwordRules: { words: Text; isMet: (password: string) => boolean }[] = [
  {
    words: text('ui-settings:security.ruleLength', 'At least 8 characters'),
    // Counts UTF-16 units, so most emoji count as two.
    isMet: (password) => password.length >= 8,
  },
  {
    words: text('ui-settings:security.ruleCapital', 'A capital letter'),
    isMet: (password) => /[\p{Lu}\p{Lo}]/u.test(password),
  },
  {
    words: text('ui-settings:security.ruleSmall', 'A lowercase letter'),
    isMet: (password) => /[\p{Ll}\p{Lo}]/u.test(password),
  },
  { words: text('ui-settings:security.ruleDigit', 'A digit'), isMet: (password) => /\p{Nd}/u.test(password) },
  {
    words: text('ui-settings:security.ruleSign', 'A symbol, such as ! or a space'),
    // Anything but an unaccented Latin letter or ASCII digit will do, so the å in "Kilnå202" is
    // enough.
    isMet: (password) => /[^A-Za-z0-9]/.test(password),
  },
]

export const meetsPasswordRules = (password: string): boolean => passwordRules.every((rule) => rule.isMet(password))
