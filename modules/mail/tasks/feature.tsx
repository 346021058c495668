import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/intelligence/mail/tasks', screen: () => import('./TasksScreen').then((file) => file.TasksScreen) },
  ],
  parts: [
    {
      place: 'mail panel',
      order: 40,
      appId: 'email',
      part: () => import('./TasksCard').then((file) => file.TasksCard),
    },
  ],
})
