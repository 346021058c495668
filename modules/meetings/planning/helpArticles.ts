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
  {
    id: 'join-meeting',
    order: 171,
    topic: 'work',
    title: text('help:call.title', 'Meet with picture and sound'),
    patterns: [/\b(video ?calls?|calls?|camera|microphone|webcam|share (my |the )?screen|join)\b/i],
    requiredAppIds: ['meetings'],
    answer: text(
      'help:call.answer',
      `1. Press **Join** on a meeting in the calendar, or the camera at the top of a chat to meet at once
2. See how you look and sound, then press **Join**
3. People without an account open the same link, type their name and wait until you let them in

**M** mutes you. Go on to any other page while you talk: a small window keeps the call. If your browser refuses the camera, allow it beside the address of the page.`,
    ),
    actions: [{ label: text('help:call.open', 'Open Chat'), href: '/chat' }],
  },
]
