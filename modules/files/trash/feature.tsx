import { Trash2 } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/brand/dam/files/trash', screen: () => import('./TrashScreen').then((file) => file.TrashScreen) }],
  log: { 'asset.hard_deleted': text('files:log.erased', 'File deleted for good') },
  navigation: [
    {
      section: 'brand',
      order: 50,
      href: '/brand/dam/files/trash',
      icon: Trash2,
      label: text('nav:trash', 'Trash'),
      keywords: text('places:trash', 'bin deleted restore recover undelete'),
      appId: 'assets',
      permission: 'assets',
      permissionLevel: 'contribute',
      isOpenToAll: true,
      count: () => import('./TrashCount').then((file) => file.TrashCount),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
