/*
 * Holds the help article on the brand hub, with a pattern of words that belong to it. The pattern
 * ignores case, takes both “color” and “colour”, and needs whole words: “fonts” matches, “hexagon”
 * doesn't. The link leads to /brand/hub.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'keep-brand',
    order: 130,
    topic: 'create',
    title: text('help:brandHub.title', 'Find and change logos, colors and fonts'),
    patterns: [/\b(brand|logos?|colou?rs?|typefaces?|fonts?|palettes?|hex|cmyk|brand kits?)\b/i],
    requiredPermission: 'assets',
    answer: text(
      'help:brandHub.answer',
      `Open **Brand › Brand hub**. A click on a color copies it, and **Details** in its menu has the values for print.

Press **Edit** to change the sheet in place. Editors offer the new colors and logos at once.

Images, videos and texts are on the other tabs. **New folder** can keep some of them for certain groups.`,
    ),
    actions: [{ label: text('help:brandHub.open', 'Open Brand hub'), href: '/brand/hub' }],
  },
]
