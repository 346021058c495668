import { Video } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'
import { meetingAddress } from './meetings'

export default feature({
  create: [
    {
      order: 60,
      label: text('essentials:meetings.one', 'Meeting'),
      action: text('essentials:meetings.newTitle', 'New meeting'),
      icon: Video,
      href: meetingAddress('new'),
      appId: 'meetings',
    },
  ],
  records: [{ kind: 'meeting', label: text('essentials:meetings.one', 'Meeting'), icon: Video, href: meetingAddress }],
  live: [{ table: 'meetings', lists: ['meeting'] }],
})
