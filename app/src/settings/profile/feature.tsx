import { UserRound } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/settings/profile', screen: () => import('./ProfileScreen').then((file) => file.ProfileScreen) }],
  navigation: [
    {
      section: 'settings',
      order: 10,
      href: '/settings/profile',
      icon: UserRound,
      label: text('nav:profile', 'Profile'),
      keywords: text('nav:profileWords', 'name photo picture job title phone language'),
    },
  ],
})
