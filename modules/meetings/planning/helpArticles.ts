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
      `1. Open **Calendar** and draw over the time, or press **+** in the top bar and choose **Meeting**
2. Add the guests. You see who is free, and **Free times** proposes hours that suit everyone
3. Press **Create event**. Colleagues find it in **Catch Up**, everyone else gets a mail

Drag the meeting to move it, or click it to change or delete it. Its guests are told.`,
    ),
    actions: [{ label: text('help:meeting.open', 'New Meeting'), href: '/home?meeting=new' }],
  },
]
