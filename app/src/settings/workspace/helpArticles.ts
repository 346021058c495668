import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'document-look',
    order: 160,
    topic: 'account',
    title: text('help:documentLook.title', 'Put your logo and colors on invoices and other documents'),
    patterns: [/\b(logo|brand colou?r|letterhead|template style|company (details|address)|vat number)\b/i],
    answer: text(
      'help:documentLook.answer',
      'Open **Settings › Workspace**. **Brand** has your name, logo, colors and fonts, **Company** the details that appear on every document, and **Documents** their style.',
    ),
    actions: [{ label: text('help:documentLook.open', 'Open the workspace settings'), href: '/settings/workspace' }],
  },
]
