import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'plan-meeting',
    order: 170,
    topic: 'work',
    title: text('help:meeting.title', 'Plan a meeting'),
    patterns: [/\b(meetings?|appointments?|meet)\b/i],
    requiredAppIds: ['meetings'],
    answer: text(
      'help:meeting.answer',
      `1. Press **+** in the top bar and choose **Meeting**
2. Say when it is, who should come, and where: a place, or the address of a call
3. Press **Create meeting**. Everyone you invite finds it on their **Home** and in **Catch Up**

Click the meeting on Home to change it, or to call it off. Its people are told.`,
    ),
    actions: [{ label: text('help:meeting.open', 'New Meeting'), href: '/home?meeting=new' }],
  },
]
