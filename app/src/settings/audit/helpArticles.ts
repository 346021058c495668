import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { administrators } from '~/packages/core/help/helpAudience'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'audit-trail',
    order: 195,
    topic: 'account',
    title: text('help:audit.title', 'See who did what in the workspace'),
    patterns: [/\b(audit|activity|history|log|who (did|changed|deleted|opened))\b/i],
    requiredRoles: administrators,
    answer: text(
      'help:audit.answer',
      `**Settings › Audit trail** lists what happened in all parts of the workspace, the latest first. Narrow it by person, kind and day, or to what was refused or failed. Press a line to read what changed, when and from which device, and what else was done in the same step.

The arrow at the top saves up to 10,000 lines as a table.`,
    ),
    actions: [{ label: text('help:audit.open', 'Open the audit trail'), href: '/settings/audit' }],
  },
]
