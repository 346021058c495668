import { Video } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'
import { meetingAddress } from './meetingAddress'

export default feature({
  create: [
    {
      order: 60,
      label: text('nav:meeting', 'Meeting'),
      action: text('nav:newMeeting', 'New Meeting'),
      icon: Video,
      href: meetingAddress('new'),
      appId: 'meetings',
    },
  ],
  parts: [
    {
      place: 'customers overview',
      order: 45,
      appId: 'meetings',
      part: () => import('./MeetingsWidget').then((file) => file.MeetingsWidget),
      card: {
        kind: 'meetings',
        title: text('essentials:meetings.next', 'Upcoming meetings'),
        sizes: ['small', 'medium'],
      },
    },
  ],
  records: [{ kind: 'meeting', label: text('nav:meeting', 'Meeting'), icon: Video, href: meetingAddress }],
  live: [
    { table: 'meetings', lists: ['meeting', 'my-meetings'] },
    { table: 'video_meeting_participants', lists: ['my-meetings', 'meeting-attendees'] },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
