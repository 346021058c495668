/*
 * Registers the canvas editor's route and loads its screen on demand.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/create/editor',
      hasOwnFrame: true,
      screen: () => import('./EditorScreen').then((file) => file.EditorScreen),
    },
  ],
})
