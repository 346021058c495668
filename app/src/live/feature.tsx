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
      order: 70,
      part: () => import('./ProductAnalytics').then((file) => file.ProductAnalytics),
    },
  ],
})
