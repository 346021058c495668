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
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  setup: [
    {
      id: 'photo',
      order: 10,
      title: text('common:home.checklist.steps.photo.title', 'Add your photo'),
      description: text(
        'common:home.checklist.steps.photo.description',
        'Your colleagues recognise you faster by your face',
      ),
      href: '/settings/profile',
    },
  ],
})
