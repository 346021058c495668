import { LayoutDashboard, Megaphone } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers', screen: () => import('./OverviewScreen').then((file) => file.OverviewScreen) },
    {
      path: '/customers/activity',
      screen: () => import('./activity/ActivityScreen').then((file) => file.ActivityScreen),
    },
    {
      path: '/customers/announcements',
      screen: () => import('./announcements/AnnouncementsScreen').then((file) => file.AnnouncementsScreen),
    },
  ],
  navigation: [
    {
      section: 'customers',
      order: 10,
      href: '/customers',
      isBasic: true,
      exactMatch: true,
      activeExactPaths: ['/customers/activity'],
      icon: LayoutDashboard,
      label: text('nav:customersOverview', 'Overview'),
      keywords: text('places:customersOverview', 'crm dashboard sales figures activity'),
      appId: 'crm',
      permission: 'crm',
    },
    {
      section: 'customers',
      order: 58,
      href: '/customers/announcements',
      icon: Megaphone,
      label: text('nav:customerAnnouncements', 'Announcements'),
      keywords: text('places:customerAnnouncements', 'news board notices team posts'),
    },
  ],
  parts: [
    {
      place: 'customers overview',
      order: 30,
      appId: 'crm',
      permission: 'crm',
      part: () => import('./activity/RecentActivityWidget').then((file) => file.RecentActivityWidget),
      card: {
        kind: 'recent-activity',
        title: text('crm:feed.title', 'Recent Activity'),
        sizes: ['medium', 'small', 'large'],
        fromStart: true,
      },
    },
    {
      place: 'customers overview',
      order: 90,
      part: () => import('./announcements/AnnouncementsWidget').then((file) => file.AnnouncementsWidget),
      card: {
        kind: 'announcements',
        title: text('crm:board.title', 'Announcements'),
        sizes: ['small', 'medium'],
      },
    },
  ],
  live: [
    { table: 'dashboard_widgets', lists: ['dashboard-widgets'], isPersonal: true },
    { table: 'announcement_reactions', lists: ['announcements-board'] },
    { table: 'announcement_comments', lists: ['announcements-board'] },
  ],
})
