import { LayoutTemplate } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/create/templates', screen: () => import('./TemplatesScreen').then((file) => file.TemplatesScreen) },
  ],
  navigation: [
    {
      section: 'create',
      order: 30,
      href: '/create/templates',
      icon: LayoutTemplate,
      label: text('nav:designTemplates', 'Templates'),
      permission: 'create',
      keywords: text('nav:templatesWords', 'Poster, card, menu, label'),
    },
  ],
  live: [{ table: 'design_templates', lists: ['templates'] }],
})
