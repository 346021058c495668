import { MessageSquareText } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/intelligence/text', screen: () => import('./TextsScreen').then((file) => file.TextsScreen) }],
  navigation: [
    {
      section: 'customers',
      order: 57,
      href: '/intelligence/text',
      icon: MessageSquareText,
      label: text('nav:texts', 'SMS'),
      keywords: text('places:texts', 'sms text messages conversations'),
      appId: 'phone',
      permission: 'crm',
    },
  ],
  live: [
    { table: 'sms_threads', lists: ['aiText.threads', 'aiText.thread', 'webchat-live'] },
    { table: 'hub_communication_logs', lists: ['aiText.messages', 'aiText.today'] },
    { table: 'hub_social_messages', lists: ['aiText.social'] },
    { table: 'phone_numbers', lists: ['aiText.numbers', 'aiText.threads'] },
  ],
})
