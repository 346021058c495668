import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/retail/storefront', screen: () => import('./StoreSetupScreen').then((file) => file.StoreSetupScreen) },
  ],
})
