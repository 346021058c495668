import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'record-talk',
    order: 175,
    topic: 'work',
    title: text('help:notes.title', 'Record a conversation and read what was promised'),
    patterns: [/\b(record(ing|ings)?|transcripts?|meeting notes|minutes|note.?taker|dictat\w*)\b/i],
    requiredAppIds: ['meetings'],
    answer: text(
      'help:notes.answer',
      `1. Open **Meeting notes** and press **Record**. Choose the talk, the screen, or screen and camera
2. Go on working: the bar at the bottom shows time and level, and the words as they come. **Stop** saves everything
3. Open the recording to read it, hear any sentence by a click, and tick off what was promised

In a meeting press **AI notes**. Everybody there reads that it is recorded, and finds the notes afterwards. Files that you have already go in by **Upload**.`,
    ),
    actions: [{ label: text('help:notes.open', 'Open Meeting notes'), href: '/intelligence/live/ai-notes' }],
  },
  {
    id: 'send-note-taker',
    order: 176,
    topic: 'work',
    title: text('help:bots.title', 'Have a meeting elsewhere recorded, and share the notes'),
    patterns: [/\b(meeting bot|send .*note.?taker|share .*(recording|notes?)|auto.?record)\b/i],
    requiredAppIds: ['meetings'],
    answer: text(
      'help:bots.answer',
      `1. Open **Meeting notes**. Switch **Record** on beside a meeting, or paste its link and press **Send**
2. **Always record** does it for a kind of meetings for good
3. When the recording is there, press **Share**: name colleagues, paste addresses, or make a link with a password and a last day`,
    ),
    actions: [{ label: text('help:notes.open', 'Open Meeting notes'), href: '/intelligence/live/overview' }],
  },
]
