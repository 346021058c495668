import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'short-posts',
    order: 150,
    topic: 'create',
    title: text('help:shortPosts.title', 'Get ideas for short posts, and plan them'),
    patterns: [/\b(short (videos?|posts?)|reels?|captions?|hashtags?|scripts?|what to post)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:shortPosts.answer',
      `**Create › Short videos** has new ideas for you each day. Open one for its script and caption, or press **New post** and say in a few words what it is about. **Make images** turns photos into square images with your words and your logo.

**Plan and edit** gives a post its days. You are reminded at nine to record it, and at noon to post it. **History** has all that you made.`,
    ),
    actions: [{ label: text('help:shortPosts.open', 'Open Short videos'), href: '/create/glinto' }],
  },
]
