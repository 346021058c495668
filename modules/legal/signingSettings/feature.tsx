import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/ops/autosign/settings',
      screen: () => import('./EnvelopeSettings').then((file) => file.EnvelopeSettings),
    },
  ],
  areas: [
    { href: '/ops/autosign/settings', label: text('esignature:signingSettings', 'Signing settings'), minRole: 'admin' },
  ],
})
