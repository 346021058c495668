import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'listener',
      order: 55,
      part: () => import('./ManifestSwitcher').then((file) => file.ManifestSwitcher),
    },
    {
      place: 'listener',
      order: 60,
      part: () => import('./WebPushNavigator').then((file) => file.WebPushNavigator),
    },
  ],
})
