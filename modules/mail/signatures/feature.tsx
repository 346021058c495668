import { Signature } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/signatures',
      screen: () => import('./SignaturesScreen').then((file) => file.SignaturesScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 25,
      href: '/settings/signatures',
      icon: Signature,
      label: text('nav:signatures', 'Email Signatures'),
      description: text('nav:signaturesDesc', 'What appears below your emails, and what the company adds'),
      keywords: text('nav:signaturesWords', 'mail email footer disclaimer template'),
    },
  ],
})
