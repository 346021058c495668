/*
 * Registers the chat with the app: its route, its entry in the navigation, its help and the table
 * it follows live. Screen and help articles are imported inside functions, so their code loads
 * only when asked for.
 */
import { Sparkles } from 'lucide-react'
import { aiFlag } from '~/packages/core/rights/featureFlags'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/intelligence/brain/chat', screen: () => import('./AskScreen').then((file) => file.AskScreen) }],
  navigation: [
    {
      section: 'intelligence',
      order: 5,
      href: '/intelligence/brain/chat',
      isBasic: true,
      icon: Sparkles,
      label: text('nav:askAi', 'Ask AI'),
      keywords: text('places:askAi', 'assistant chatbot question search knowledge'),
      description: text('nav:askAiHint', 'Answers from what the company has written down'),
      featureKey: aiFlag,
      permission: 'knowledge',
    },
  ],
  // The names in `lists` equal the first part of the query keys in `sessions.ts`; rename them
  // together.
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [{ table: 'ai_search_sessions', lists: ['ask-sessions', 'ask-session'] }],
})
