import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'build-portal',
    order: 135,
    topic: 'create',
    title: text('help:portals.title', 'Put logos, photos and documents on a page for others'),
    patterns: [/\b(portals?|press kits?|media kits?|brand pages?)\b/i],
    requiredPermission: 'assets',
    answer: text(
      'help:portals.answer',
      `Open **Brand › Portals** and press **New Portal**. The plus between two sections adds another one, and a click on the page shows what can be set there.

Visitors see the page once you press **Publish**. Later changes wait for **Publish changes**.

Under **People** you invite others by a link of their own. They also see the part for members.`,
    ),
    actions: [{ label: text('help:portals.open', 'Open Portals'), href: '/brand/portals/list' }],
  },
]
