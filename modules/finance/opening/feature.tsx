import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/finance/ledger/opening-balances',
      screen: () => import('./OpeningBalancesScreen').then((file) => file.OpeningBalancesScreen),
    },
  ],
})
