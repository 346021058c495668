import { Clapperboard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/create/social/recordings', screen: () => import('./LibraryScreen').then((file) => file.LibraryScreen) },
    { path: '/create/social/record', screen: () => import('./RecordScreen').then((file) => file.RecordScreen) },
    { path: '/create/social/r/:id', screen: () => import('./RecordingScreen').then((file) => file.RecordingScreen) },
    {
      path: '/social/r/:link',
      screen: () => import('./ToSharedFilm').then((file) => file.ToSharedFilm),
      isPublic: true,
    },
  ],
  navigation: [
    {
      section: 'create',
      order: 110,
      href: '/create/social/recordings',
      activePrefixes: ['/create/social/record', '/create/social/r'],
      icon: Clapperboard,
      label: text('nav:filmRecordings', 'Recordings'),
      description: text('nav:filmRecordingsDesc', 'Talks, walkthroughs and messages to show'),
      keywords: text('nav:filmRecordingsWords', 'film video talk message screen camera library transcript'),
      appId: 'recordings',
      permission: 'create',
      count: () => import('./RecordingCount').then((file) => file.RecordingCount),
    },
  ],
  records: [
    {
      kind: 'film',
      label: text('nav:filmRecordings', 'Recordings'),
      icon: Clapperboard,
      href: (id) => `/create/social/r/${id}`,
    },
  ],
  live: [
    { table: 'social_recordings', lists: ['social-recordings'] },
    { table: 'social_recording_comments', lists: ['social-recording-comments'] },
  ],
})
