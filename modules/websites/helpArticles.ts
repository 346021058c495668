import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'build-website',
    order: 135,
    topic: 'create',
    title: text('help:website.title', 'Build a website'),
    patterns: [/\b(websites?|web ?pages?|home ?pages?|landing pages?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:website.answer',
      `Open **Create** and choose **Website**. Click a block under **Add**, or drag it onto the page, and write over its words. Pictures come from your device, the brand or your files.

Choose **Phone** at the top to change what looks different there: the desktop stays as it is. Under **Pages** you add pages and put them in order. **Share** gives others a link on which they can click through all of them.

Colleagues can build at the same time. You see who is on which page, and as long as you work on different ones, everybody’s changes are kept.`,
    ),
    actions: [{ label: text('help:website.open', 'New website'), href: '/create/website-editor?mode=blank' }],
  },
  {
    id: 'earlier-page',
    order: 136,
    topic: 'create',
    title: text('help:earlierPage.title', 'Return to an earlier state of a page or mail'),
    patterns: [/\b(earlier|previous|old|former|yesterday)\b.*\b(state|version|page|website|newsletter)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:earlierPage.answer',
      'Open the website or newsletter, and **History** at the side. Click a state to look at it, give it a name with the pencil, or choose **Restore**. What you have now stays in the history, and **Undo** brings it back.',
    ),
    actions: [{ label: text('help:earlierPage.open', 'Open websites'), href: '/create/projects?kind=website' }],
  },
]
