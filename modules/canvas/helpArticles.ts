import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'template-rules',
    order: 115,
    topic: 'create',
    title: text('help:templateRules.title', 'Decide what others may change in a template'),
    patterns: [/\btemplates?\b/i, /\b(rules?|lock|locked|permissions?|restrict|allow|may change|profiles?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:templateRules.answer',
      `Open the template, select a text or a picture, and choose **Rules** on the right. There you allow or forbid what people do with it, and say what can be written. With nothing selected you decide about the whole design: downloads, prints, sharing, formats and backgrounds.

**View as: Restricted** shows you what the others will meet. **Profiles** keeps the rules for other templates, and gives them to several at once.`,
    ),
    actions: [{ label: text('help:templateRules.open', 'Open templates'), href: '/create/templates' }],
  },
]
