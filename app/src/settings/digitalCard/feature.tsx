import { IdCard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/digital-card',
      screen: () => import('./DigitalCardScreen').then((file) => file.DigitalCardScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 30,
      href: '/settings/digital-card',
      icon: IdCard,
      label: text('nav:digitalCard', 'Digital Card'),
      description: text('nav:digitalCardDesc', 'Manage your digital business card'),
      keywords: text('nav:digitalCardWords', 'business card contact vcard visiting address colours'),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
