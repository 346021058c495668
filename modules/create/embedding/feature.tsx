import { Code } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/settings/embed', screen: () => import('./EmbedScreen').then((file) => file.EmbedScreen) }],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 165,
      href: '/settings/embed',
      icon: Code,
      label: text('nav:embedding', 'Embedding'),
      description: text('nav:embeddingDesc', 'Show designs, sheets and websites on other websites'),
      keywords: text('nav:embeddingWords', 'embed iframe website code snippet token designs editor widget'),
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  live: [{ table: 'embed_access_tokens', lists: ['embed-codes'] }],
})
