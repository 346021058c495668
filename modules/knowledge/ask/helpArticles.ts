/*
 * Provides the help article on asking the company's knowledge, with the patterns that match it to
 * a request and a link to the chat.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The second pattern wants the verb before the subject: "find a document" fits, "document search"
 * does not. Word boundaries keep "task" from counting as "ask".
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'ask-company',
    order: 145,
    topic: 'work',
    title: text('help:askCompany.title', 'Ask what the company knows'),
    patterns: [/\bask ai\b/i, /\b(ask|search|find)\b.*\b(documents?|wiki|knowledge)\b/i],
    requiredPermission: 'knowledge',
    answer: text(
      'help:askCompany.answer',
      `Open **Intelligence › Ask AI** and ask in your own words. The answer comes from the documents and wiki pages that you may open, and its numbers lead to the passages.

- You can go on with other work while it is written. You are told when it is ready
- Press the pencil beside your last question to ask it differently
- You find your conversations at the side. Nobody else sees them`,
    ),
    actions: [{ label: text('help:askCompany.open', 'Open Ask AI'), href: '/intelligence/brain/chat' }],
  },
]
