import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/finance/settings',
      screen: () => import('./FinanceSettingsScreen').then((file) => file.FinanceSettingsScreen),
    },
  ],
})
