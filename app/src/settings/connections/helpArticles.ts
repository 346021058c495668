import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { asksHow } from '~/packages/core/help/questionWords'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'connect-account',
    order: 195,
    topic: 'account',
    title: text('help:connect.title', 'Connect an account'),
    patterns: [asksHow, /\b(connect\w*|integrations?|google|microsoft|slack|reconnect|expired)\b/i],
    answer: text(
      'help:connect.answer',
      `1. Open **Settings › My Connections** and press **Connect** beside the service
2. Read what it will ask you to share, and agree there

An account that reads **Expired** is connected again in the same place. What the whole workspace uses, administrators connect under **Settings › Connections**.`,
    ),
    actions: [{ label: text('help:connect.open', 'My Connections'), href: '/settings/my-connections' }],
  },
]
