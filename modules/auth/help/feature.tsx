/*
 * Registers the public help route, whose screen loads on demand.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/auth/help', screen: () => import('./HelpScreen').then((file) => file.HelpScreen), isPublic: true },
  ],
})
