/*
 * Describes one help article: the words that lead to it, the access it asks for, its answer and
 * links to both screens.
 */
import { certificatesAddress, policiesAddress } from '~/modules/people/services/policies'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The pattern ignores upper and lower case and takes whole words: "Policy" and "training records"
 * match, "policyholder" does not. The ending of "acknowledge" is open, so "acknowledged" matches
 * too.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'policies',
    order: 67,
    topic: 'team',
    title: text('help:policies.title', 'Keep policies and certificates'),
    patterns: [/\b(polic(y|ies)|compliance|certificates?|certifications?|training records?|acknowledge\w*)\b/i],
    requiredAppIds: ['hr'],
    requiredPermission: 'hr',
    answer: text(
      'help:policies.answer',
      `Open **Operations › HR** and choose **Policies**. Write one, or let AI draft a whole set, and publish it: people accept it in **My HR**. Earlier versions are kept.

Under **Certificates** you see what has expired or soon will. **Reminders** go out automatically.`,
    ),
    actions: [
      { label: text('help:policies.open', 'Open Policies'), href: policiesAddress },
      { label: text('help:policies.certificates', 'Open Certificates'), href: certificatesAddress },
    ],
  },
]
