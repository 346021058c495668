/*
 * Registers the address for moves as public, because MoveScreen itself sends visitors to sign in.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/auth/migrate', screen: () => import('./MoveScreen').then((file) => file.MoveScreen), isPublic: true },
  ],
})
