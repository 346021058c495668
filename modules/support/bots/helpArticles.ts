/*
 * Supplies the help article on answering website visitors, with its search patterns, the rights it
 * requires and a button that leads to the bots' address.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'
import { botsAddress } from './bots'

/**
 * The pattern ignores case and needs word borders: "webchat", "Live Chat" and "chat on my site"
 * match, while "reagents" does not, although it contains "agents".
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'webchat',
    order: 47,
    topic: 'customers',
    title: text('help:webchat.title', 'Answer visitors of your website in a chat'),
    patterns: [/\b(chat ?bots?|web ?chat|chat widget|live chat|agents?|chat on (?:my|our) (?:web)?site)\b/i],
    requiredAppIds: ['support'],
    requiredPermission: 'support',
    answer: text(
      'help:webchat.answer',
      `1. Open **Intelligence › Agents**, press **New Bot** and choose the folders it answers from. Customers only get answers from what is open to everybody
2. Under **On your website** name the websites that may show the chat, and paste the code there

Live chats are at the top. Open one and press **Take over** to answer yourself. Afterwards hand it back to the AI.`,
    ),
    actions: [{ label: text('help:webchat.open', 'Open Agents'), href: botsAddress }],
  },
]
