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
  ],
})
