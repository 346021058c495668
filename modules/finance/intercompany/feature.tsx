import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/finance/ledger/intercompany',
      screen: () => import('./IntercompanyTransactions').then((file) => file.IntercompanyTransactions),
    },
  ],
  live: [{ table: 'intercompany_transactions', lists: ['intercompany-transactions'] }],
})
