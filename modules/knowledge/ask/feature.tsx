import { Sparkles } from 'lucide-react'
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
      description: text('nav:askAiHint', 'Answers from what the company has written down'),
      permission: 'knowledge',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [{ table: 'ai_search_sessions', lists: ['ask-sessions', 'ask-session'] }],
})
