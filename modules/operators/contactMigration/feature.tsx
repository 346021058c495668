import { UsersRound } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/super-admin/contact-migration',
      screen: () => import('./ContactMigrationScreen').then((file) => file.ContactMigrationScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 70,
      href: '/super-admin/contact-migration',
      icon: UsersRound,
      label: text('nav:contactMigration', 'Contact Migration'),
      minRole: 'operator',
      operatorArea: 'people',
    },
  ],
})
