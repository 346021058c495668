import { Sun } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/home', screen: () => import('./ArrivalScreen').then((file) => file.ArrivalScreen) },
    {
      path: '/home/install',
      screen: () => import('~/app/src/installed/InstallScreen').then((file) => file.InstallScreen),
    },
  ],
  navigation: [
    {
      section: 'home',
      order: 10,
      href: '/home',
      isBasic: true,
      icon: Sun,
      label: text('nav:today', 'Today'),
      keywords: text('places:today', 'home start dashboard overview'),
      isOpenToAll: true,
    },
  ],
  live: [
    { table: 'hub_deals', lists: ['home-deals', 'home-facts'] },
    { table: 'hub_tasks', lists: ['home-facts'] },
    { table: 'hub_support_tickets', lists: ['home-tickets', 'home-facts'] },
    { table: 'workspace_design_projects', lists: ['home-designs'] },
    { table: 'assets', lists: ['home-assets'] },
    { table: 'mail_calendar_events', lists: ['home-events'] },
    { table: 'meetings', lists: ['home-meetings'] },
  ],
})
