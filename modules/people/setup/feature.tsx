import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/hr/setup', screen: () => import('./SetupScreen').then((file) => file.SetupScreen) },
    {
      path: '/hr/setup/documents/:id',
      screen: () => import('./documents/ArrangementScreen').then((file) => file.ArrangementScreen),
    },
  ],
  live: [
    { table: 'employment_arrangements', lists: ['employment-arrangements', 'leave-people'] },
    { table: 'compensation_bands', lists: ['compensation-bands'] },
  ],
})
