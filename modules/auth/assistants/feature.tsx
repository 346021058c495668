import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/auth/connect',
      screen: () => import('./AssistantScreen').then((file) => file.AssistantScreen),
      isPublic: true,
    },
  ],
})
