import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'build-newsletter',
    order: 137,
    topic: 'create',
    title: text('help:newsletter.title', 'Design a newsletter'),
    patterns: [/\b(newsletters?|mailings?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:newsletter.answer',
      `Open **Create** and choose **Newsletter**. A template comes with your logo, name, address and colors; under **Templates** you also find other colors for the whole email. Under **Fields** you add the reader’s name. **Save as template**, in the menu of its name, keeps an email for the next time.

**Checks** shows what keeps the email from arriving or from being read, and fixes much of it with one click. **Simple** and **Text only** at the top show the email as other mail programs do.

**Use in a campaign** makes a draft of it. There you choose who gets the email, and send it.`,
    ),
    actions: [{ label: text('help:newsletter.open', 'New newsletter'), href: '/create/email-editor?mode=blank' }],
  },
]
