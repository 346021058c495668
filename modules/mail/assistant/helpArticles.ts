import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'mail-assistant',
    order: 135,
    topic: 'work',
    title: text('help:mailAssistant.title', 'Let an assistant prepare your email'),
    patterns: [/\b(assistant|review my inbox|draft(ed)? repl(y|ies)|junk|proposals?)\b/i],
    answer: text(
      'help:mailAssistant.answer',
      `You find the **Assistant** among the folders of each mailbox. It is off until you switch it on.

- Press **Review my inbox** and go on working: you are told when the proposals are there
- Change a reply before you send it. Nothing goes out by itself
- What was archived or added to a customer’s history can be undone for two weeks`,
    ),
    actions: [{ label: text('help:mailAssistant.open', 'Open the assistant'), href: '/intelligence/mail/assistant' }],
  },
]
