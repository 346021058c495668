/*
 * Holds the help article on protecting an account, with the patterns that lead to it and a link to
 * the page.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The patterns match whole words in either case: "two-factor", "two factor" and "twofactor" all
 * hit, but "passwords" doesn't.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'account-security',
    order: 160,
    topic: 'account',
    title: text('help:security.title', 'Protect your account'),
    patterns: [/\b(password|two.?factor|2fa|authenticator|passkey|security key|signed in|sign out|devices?|hacked)\b/i],
    answer: text(
      'help:security.answer',
      'Under **Settings › Security** you change your password, add an authenticator app or a security key, and sign out devices that you no longer use.',
    ),
    actions: [{ label: text('help:security.open', 'Open Security'), href: '/settings/security' }],
  },
]
