import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'mail panel',
      order: 40,
      appId: 'email',
      part: () => import('./TasksCard').then((file) => file.TasksCard),
    },
  ],
})
