import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'listener',
      order: 30,
      part: () => import('./WorkspaceColors').then((file) => file.WorkspaceColors),
    },
  ],
})
