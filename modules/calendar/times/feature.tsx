import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/intelligence/calendar/times/:id',
      screen: () => import('./GroupTimesScreen').then((file) => file.GroupTimesScreen),
    },
  ],
  live: [
    { table: 'mail_group_participants', lists: ['scheduling-sessions'] },
    { table: 'mail_scheduling_sessions', lists: ['scheduling-sessions'] },
  ],
})
