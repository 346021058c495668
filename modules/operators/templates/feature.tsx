import { LayoutTemplate } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/super-admin/templates',
      screen: () => import('./PlatformTemplatesScreen').then((file) => file.PlatformTemplatesScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 50,
      href: '/super-admin/templates',
      icon: LayoutTemplate,
      label: text('nav:platformTemplates', 'Templates'),
      minRole: 'operator',
      operatorArea: 'templates',
    },
  ],
  live: [
    {
      table: 'workspace_template_collections',
      lists: [
        'workspace-template-collections',
        'workspace-template-taxonomy',
        'video-template-taxonomy',
        'template-categories',
      ],
    },
  ],
})
