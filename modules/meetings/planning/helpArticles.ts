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
3. Press **Create event**. Colleagues find it in **Catch Up**, everyone else gets an email

Drag the meeting to move it, or click it to change or delete it. Its guests are told.`,
    ),
    actions: [{ label: text('help:meeting.open', 'New Meeting'), href: '/home?meeting=new' }],
  },
  {
    id: 'join-meeting',
    order: 171,
    topic: 'work',
    title: text('help:call.title', 'Meet with video and sound'),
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
  {
    id: 'start-huddle',
    order: 172,
    topic: 'work',
    title: text('help:huddle.title', 'Talk at once in a huddle'),
    patterns: [/\b(huddles?|talk (now|at once)|quick call|headphones)\b/i],
    requiredAppIds: ['meetings', 'chat'],
    answer: text(
      'help:huddle.answer',
      `1. Open a conversation in **Chat** and press the headphones at its top
2. Colleagues see it there and join with one click
3. Go on to any other page: the huddle stays in the chat dock and in the small window

Afterwards the conversation says how long it lasted.`,
    ),
    actions: [{ label: text('help:huddle.open', 'Start a huddle'), href: '/chat?action=start-huddle' }],
  },
  {
    id: 'hold-webinar',
    order: 173,
    topic: 'work',
    title: text('help:webinar.title', 'Hold a webinar'),
    patterns: [/\b(webinars?|live ?streams?|broadcasts?|present to (many|customers))\b/i],
    requiredAppIds: ['meetings'],
    answer: text(
      'help:webinar.answer',
      `1. Plan a meeting, choose **Video meeting** and the format **Webinar**
2. Send the **link for viewers** to everybody who should watch. They need no account
3. Join when it is time, and press **Go live**

Viewers only watch. People who come early see when it begins.`,
    ),
    actions: [{ label: text('help:webinar.open', 'Open Meetings'), href: '/chat?view=meetings' }],
  },
]
