/*
 * Provides the help article that leads people to the notification settings.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The patterns ignore case and match whole words: "too many e-mails", "too many mails" and "mute"
 * all fit, while "muted" does not.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'notification-preferences',
    order: 170,
    topic: 'account',
    title: text('help:notifications.title', 'Get fewer notifications, or others'),
    patterns: [/\b(notifications?|too many (e-?)?mails|push|notify|mute)\b/i],
    answer: text(
      'help:notifications.answer',
      'Under **Settings › Notifications** you choose for each kind of news whether you see it in the app, in your browser, or by email.',
    ),
    actions: [{ label: text('help:notifications.open', 'Open Notifications'), href: '/settings/notifications' }],
  },
]
