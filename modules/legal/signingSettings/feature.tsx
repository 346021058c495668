import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/ops/autosign/settings',
      screen: () => import('./EnvelopeSettings').then((file) => file.EnvelopeSettings),
    },
  ],
})
