import { PiggyBank } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/ai-hub', screen: () => import('./AiSavingsScreen').then((file) => file.AiSavingsScreen) }],
  navigation: [
    {
      section: 'intelligence',
      order: 60,
      href: '/ai-hub',
      icon: PiggyBank,
      label: text('nav:aiSavings', 'AI savings'),
      keywords: text('places:aiSavings', 'AI hub hours money saved usage credits report'),
      permission: 'ai',
    },
  ],
  parts: [
    {
      place: 'customers overview',
      order: 65,
      permission: 'ai',
      part: () => import('./TodayAiWidget').then((file) => file.TodayAiWidget),
      card: { kind: 'ai-today', title: text('aiSavings:today.title', 'AI today'), sizes: ['small'] },
    },
  ],
  live: [
    { table: 'ai_savings_settings', lists: ['ai-savings-settings'] },
    { table: 'hub_communication_logs', lists: ['ai-usage-today'] },
  ],
})
