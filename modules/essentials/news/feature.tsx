import { Bell } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/catch-up'

export default feature({
  routes: [{ path: href, screen: () => import('./CatchUpScreen').then((file) => file.CatchUpScreen) }],
  navigation: [
    {
      section: 'catchUp',
      order: 10,
      href,
      isBasic: true,
      icon: Bell,
      label: text('nav:catchUp', 'Catch Up'),
      opensCatchUp: true,
      count: () => import('./UnreadCount').then((file) => file.UnreadCount),
    },
  ],
  parts: [
    { place: 'catch up', order: 10, part: () => import('./CatchUpFeed').then((file) => file.CatchUpFeed) },
    { place: 'banner', order: 10, part: () => import('./PlatformBanner').then((file) => file.PlatformBanner) },
  ],
  live: [
    { table: 'notifications', lists: ['omnar-notifications'], isPersonal: true },
    { table: 'background_jobs', lists: ['background-jobs'], isPersonal: true },
    {
      table: 'platform_announcements',
      lists: ['announcements', 'announcements-board', 'whats-new', 'platform-announcements'],
      isOfPlatform: true,
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
