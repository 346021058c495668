import { CloudOff } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/settings/offline', screen: () => import('./OfflineScreen').then((file) => file.OfflineScreen) }],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 40,
      href: '/settings/offline',
      icon: CloudOff,
      label: text('nav:offline', 'Offline & sync'),
      description: text('nav:offlineDesc', 'Diagnose queued changes and offline storage'),
      keywords: text('nav:offlineWords', 'download storage cache waiting refused changes connection'),
    },
  ],
  parts: [
    {
      place: 'top bar start',
      order: 10,
      part: () => import('~/shared/offline/PendingSyncBadge').then((file) => file.PendingSyncBadge),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
