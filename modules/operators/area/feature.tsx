/*
 * Registers the platform area for operators, together with a listener part that is imported on
 * demand and renders nothing itself.
 */
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  areas: [{ href: '/super-admin', label: text('nav:platform', 'Platform'), minRole: 'operator' }],
  parts: [
    {
      place: 'listener',
      order: 120,
      part: () => import('./RightsRefresh').then((file) => file.RightsRefresh),
      minRole: 'operator',
    },
  ],
})
