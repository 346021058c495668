import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/finance/planning', screen: () => import('./PlanningScreen').then((file) => file.PlanningScreen) }],
  live: [
    { table: 'budgets', lists: ['finance-planning'] },
    { table: 'finance_model_cashflow', lists: ['finance-planning'] },
  ],
})
