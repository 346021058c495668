import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/chat/meet/:code',
      hasOwnFrame: true,
      screen: () => import('./MeetingRoomScreen').then((file) => file.MeetingRoomScreen),
    },
  ],
  live: [
    { table: 'meetings', lists: ['meeting-card'] },
    { table: 'video_meeting_participants', lists: ['meeting-card'] },
  ],
  parts: [
    { place: 'listener', order: 80, part: () => import('./window/CallWindow').then((file) => file.CallWindow) },
    { place: 'panel end', order: 10, part: () => import('./window/WindowPlace').then((file) => file.PanelPlace) },
    { place: 'banner', order: 5, part: () => import('./window/WindowPlace').then((file) => file.PhonePlace) },
    {
      place: 'conversation actions',
      order: 10,
      appId: 'meetings',
      part: () => import('./MeetNowButton').then((file) => file.MeetNowButton),
    },
  ],
})
