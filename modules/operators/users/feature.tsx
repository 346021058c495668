/*
 * Registers one route and the navigation entry that links to it; the path stands in both and has
 * to stay the same. Screen and count sit behind dynamic imports, so registering the entry does not
 * load their modules.
 */
import { Users } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/super-admin/users', screen: () => import('./UsersScreen').then((file) => file.UsersScreen) }],
  navigation: [
    {
      section: 'platform',
      order: 8,
      href: '/super-admin/users',
      icon: Users,
      label: text('nav:platformUsers', 'Users'),
      keywords: text('nav:platformUsersWords', 'accounts, people, operators, roles, rights, activity'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.AccountCount),
      minRole: 'operator',
      operatorArea: ['people', 'operators'],
    },
  ],
})
