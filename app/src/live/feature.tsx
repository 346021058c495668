import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'listener',
      order: 10,
      part: () => import('./RealtimeHooksProvider').then((file) => file.RealtimeHooksProvider),
    },
    {
      place: 'listener',
      order: 50,
      part: () => import('./IdentitySettings').then((file) => file.IdentitySettings),
    },
  ],
})
