import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'listener',
      order: 30,
      part: () => import('./WorkspaceColors').then((file) => file.WorkspaceColors),
    },
    {
      place: 'listener',
      order: 40,
      part: () => import('./TenantFavicon').then((file) => file.TenantFavicon),
    },
    {
      place: 'listener',
      order: 90,
      minRole: 'admin',
      part: () => import('./DrawnLogos').then((file) => file.DrawnLogos),
    },
  ],
  setup: [
    {
      id: 'logo',
      order: 20,
      title: text('common:home.checklist.steps.logo.title', 'Add your logo'),
      description: text(
        'common:home.checklist.steps.logo.description',
        'It appears on the workspace and on everything you send',
      ),
      href: '/settings/workspace',
      minRole: 'admin',
    },
  ],
})
