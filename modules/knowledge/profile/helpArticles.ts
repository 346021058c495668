import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'business-profile',
    order: 147,
    topic: 'work',
    title: text('help:businessProfile.title', 'Teach the AI your business'),
    patterns: [
      /\b(teach|train|set ?up)\b.*\b(ai|brain|assistant)\b/i,
      /\b(handbook|privacy notice|terms of service|business documents?)\b/i,
    ],
    requiredPermission: 'knowledge',
    answer: text(
      'help:businessProfile.answer',
      `1. Open **Intelligence › Business profile** and press **Complete Setup with AI Brain**
2. Let it read your website, or go on without, and answer the questions
3. Press **Teach the AI**

Any fact can be corrected on the page later. **Write documents** makes a handbook, a privacy notice or terms from the same facts, as drafts in the wiki.`,
    ),
    actions: [{ label: text('help:businessProfile.open', 'Open Business profile'), href: '/intelligence/brain' }],
  },
]
