/*
 * Offers one help article on asking colleagues for work, with the patterns that tie it to a
 * question and a button that leads to the requests.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The word boundaries make the patterns match whole words: "ask" fits, "asking" does not. Capitals
 * make no difference.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'work-requests',
    order: 168,
    topic: 'work',
    title: text('help:requests.title', 'Ask colleagues for something'),
    patterns: [/\b(requests?|ask|need|repair|help from)\b/i, /\b(colleagues?|somebody|someone|team|work|requests?)\b/i],
    answer: text(
      'help:requests.answer',
      `**Home › Requests** is where people ask each other for work. Press **New request**, choose what it is about, and say what you need. It goes to your manager unless you choose somebody else, and you see until when you get an answer.

- Press **Assign to me** to take a request; whoever asked is told
- **Make a task** plans it in a project. Both lead to each other
- Under **Mine** you follow what you have asked for`,
    ),
    actions: [{ label: text('help:requests.open', 'Open requests'), href: '/essentials/flow/requests' }],
  },
]
