import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { asksHow } from '~/packages/core/help/questionWords'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'send-campaign',
    order: 75,
    topic: 'customers',
    title: text('help:campaign.title', 'Write to many customers at once'),
    patterns: [asksHow, /\b(campaigns?|newsletters?|mailings?|many|everybody|segments?)\b/i],
    requiredPermission: 'marketing',
    answer: text(
      'help:campaign.answer',
      `1. Open **Customers › Campaigns** and press **New Campaign**
2. Choose a segment, or people one by one
3. Write subject and text. **Insert field** puts in the name of each reader
4. Press **Send…**. You see how many get it, and who is left out and why

Everybody gets an email of their own. People who have unsubscribed get none, even if you import them again.`,
    ),
    actions: [{ label: text('help:campaign.open', 'New Campaign'), href: '/marketing/campaigns/new' }],
  },
  {
    id: 'follow-up-sequence',
    order: 76,
    topic: 'customers',
    title: text('help:sequence.title', 'Let follow-ups run by themselves'),
    patterns: [asksHow, /\b(sequences?|follow-?ups?|series|nurture|automatic mails?)\b/i],
    requiredPermission: 'marketing',
    answer: text(
      'help:sequence.answer',
      `1. Open **Customers › Campaigns › Sequences** and press **New Sequence**
2. Choose the segment that begins it, and the mailbox
3. Write the emails, and how long each waits after the one before
4. Press **Activate**. You read first whom it will reach

Nobody gets an email twice. People who unsubscribe get nothing more.`,
    ),
    actions: [{ label: text('help:sequence.open', 'New Sequence'), href: '/marketing/sequences/new' }],
  },
]
