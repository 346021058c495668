import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/auth/support-view',
      screen: () => import('./SupportViewScreen').then((file) => file.SupportViewScreen),
      hasOwnFrame: true,
      admitsGuests: true,
    },
  ],
  parts: [
    {
      place: 'banner',
      order: 5,
      part: () => import('./SupportViewBanner').then((file) => file.SupportViewBanner),
    },
  ],
})
