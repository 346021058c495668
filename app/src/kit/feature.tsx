import { feature } from '~/shared/nav/feature'

/** Every control in all its states, for whoever works on the kit. */
export default feature({
  routes: import.meta.env.DEV
    ? [{ path: '/kit', screen: () => import('./KitScreen').then((file) => file.KitScreen), isPublic: true }]
    : [],
})
