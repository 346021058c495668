import { LayoutTemplate } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/create/templates/*', screen: () => import('./TemplatesScreen').then((file) => file.TemplatesScreen) },
    {
      path: '/create/templates/arrange',
      screen: () => import('./arrange/ArrangeScreen').then((file) => file.ArrangeScreen),
    },
    {
      path: '/create/templates/fill',
      screen: () => import('./fill/AutoCreateLaunchPage').then((file) => file.AutoCreateLaunchPage),
    },
    {
      path: '/create/templates/manage/*',
      screen: () => import('./manage/ManageTemplatesScreen').then((file) => file.ManageTemplatesScreen),
    },
  ],
  navigation: [
    {
      section: 'create',
      order: 30,
      href: '/create/templates',
      isBasic: true,
      icon: LayoutTemplate,
      label: text('nav:designTemplates', 'Templates'),
      permission: 'create',
      keywords: text('nav:templatesWords', 'Poster, card, menu, label'),
    },
  ],
  live: [
    { table: 'design_templates', lists: ['templates', 'template-counts'] },
    {
      table: 'workspace_template_categories',
      lists: ['workspace-template-categories', 'workspace-template-taxonomy', 'template-categories'],
    },
    { table: 'template_collection_visibility_groups', lists: ['workspace-template-collections', 'templates'] },
    { table: 'studio_template_home_configs', lists: ['template-home'] },
    { table: 'studio_template_facet_values', lists: ['template-facets'] },
  ],
})
