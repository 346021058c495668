import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/chat/meet/:code',
      screen: () => import('./MeetingRoomScreen').then((file) => file.MeetingRoomScreen),
    },
  ],
})
