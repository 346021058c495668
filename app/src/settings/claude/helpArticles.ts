import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { asksHow } from '~/packages/core/help/questionWords'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'connect-claude',
    order: 196,
    topic: 'account',
    title: text('help:claude.title', 'Let Claude answer from your workspace'),
    patterns: [asksHow, /\b(claude|mcp|assistant|connector)\b/i],
    answer: text(
      'help:claude.answer',
      `1. Open **Settings › Claude Connector** and copy the address
2. Add it in Claude as a custom connector
3. Sign in here, and choose what Claude may read

Claude sees what you see, and changes nothing. You end the connection under **Settings › My Connections**.`,
    ),
    actions: [{ label: text('help:claude.open', 'Claude Connector'), href: '/settings/developer' }],
  },
]
