import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/settings', screen: () => import('./SettingsScreen').then((file) => file.SettingsScreen) }],
})
