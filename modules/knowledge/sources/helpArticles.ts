/*
 * Holds the help article on bringing outside content into Knowledge, with the patterns that a
 * question is matched against.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The first pattern wants the verb before the thing: "import our website" fits, "website import"
 * does not. The second fits as soon as Confluence or Notion is named, in upper or lower case.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'fill-knowledge',
    order: 146,
    topic: 'work',
    title: text('help:fillKnowledge.title', 'Bring in a website, a drive or another wiki'),
    patterns: [/\b(import|crawl|bring)\b.*\b(website|confluence|notion|wiki|knowledge)\b/i, /\b(confluence|notion)\b/i],
    requiredPermission: 'knowledge',
    answer: text(
      'help:fillKnowledge.answer',
      `Open **Intelligence › Knowledge**, press **Import** and choose where things are now.

- Websites, Confluence and Notion become pages of the wiki. **Refresh** on a page or its folder fetches what is new there
- Files from drives and from Files become documents in the open folder
- Pages from Confluence and Notion are for your team only. Customers never hear of them unless you say so`,
    ),
    actions: [{ label: text('help:fillKnowledge.open', 'Open Knowledge'), href: '/intelligence/kb' }],
  },
]
