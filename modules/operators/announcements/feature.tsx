import { Megaphone } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/super-admin/announcements',
      screen: () => import('./AnnouncementsScreen').then((file) => file.AnnouncementsScreen),
    },
    {
      path: '/super-admin/announcements/:id',
      screen: () => import('./AnnouncementScreen').then((file) => file.AnnouncementScreen),
    },
    {
      path: '/super-admin/announcements/mail/:id',
      screen: () => import('./mail/CampaignScreen').then((file) => file.CampaignScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 12,
      href: '/super-admin/announcements',
      icon: Megaphone,
      label: text('nav:platformAnnouncements', 'Announcements'),
      keywords: text('nav:platformAnnouncementsWords', 'news banner maintenance site down outage'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.AnnouncementCount),
      minRole: 'operator',
      operatorArea: ['announcements', 'platform_mail'],
    },
  ],
})
