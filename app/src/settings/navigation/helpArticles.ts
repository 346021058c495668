/*
 * Holds the help article about arranging the navigation, with the pattern that finds it and a link
 * to the screen.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { administrators } from '~/packages/core/help/helpAudience'
import { text } from '~/packages/core/text'

/**
 * The pattern ignores case and matches whole words: "sidebar" and "side bar" both fit, while
 * "menus" does not.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'arrange-navigation',
    order: 190,
    topic: 'team',
    title: text('help:navigation.title', 'Arrange the navigation'),
    patterns: [/\b(navigation|side ?bar|menu|entries)\b/i],
    requiredRoles: administrators,
    answer: text(
      'help:navigation.answer',
      'Administrators choose in **Settings › Navigation** which pages the team sees, and in which order. Drag an entry to move it, or switch it off.',
    ),
    actions: [{ label: text('help:navigation.open', 'Arrange the navigation'), href: '/settings/navigation' }],
  },
]
