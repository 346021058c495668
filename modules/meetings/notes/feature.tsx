import { AudioLines, Mic } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'
import { recordingAddress } from '~/modules/meetings/services/recordingAddress'

export default feature({
  routes: [
    {
      path: '/intelligence/live/ai-notes',
      screen: () => import('./history/MeetingNotesScreen').then((file) => file.MeetingNotesScreen),
    },
    {
      path: '/intelligence/live/ai-notes/:id',
      screen: () => import('./detail/RecordingDetail').then((file) => file.RecordingDetail),
    },
    {
      path: '/intelligence/live/actions',
      screen: () => import('./promises/PromisesScreen').then((file) => file.PromisesScreen),
    },
    {
      path: '/intelligence/live/settings',
      screen: () => import('./profile/NotesSettingsScreen').then((file) => file.NotesSettingsScreen),
    },
    {
      path: '/intelligence/live/welcome',
      screen: () => import('./profile/NotesWelcomeScreen').then((file) => file.NotesWelcomeScreen),
    },
    {
      path: '/intelligence/live/overview',
      screen: () => import('./overview/NotesOverview').then((file) => file.NotesOverview),
    },
    {
      path: '/intelligence/live',
      screen: () => import('./overview/ToOverview').then((file) => file.ToOverview),
    },
    {
      path: '/intelligence/live/integrations',
      screen: () => import('./connections/ConnectionsScreen').then((file) => file.ConnectionsScreen),
    },
    {
      path: '/intelligence/live/callback/:platform',
      screen: () => import('./connections/IntegrationsOAuthCallback').then((file) => file.IntegrationsOAuthCallback),
    },
  ],
  navigation: [
    {
      section: 'intelligence',
      order: 50,
      href: '/intelligence/live/overview',
      activePrefixes: ['/intelligence/live'],
      icon: Mic,
      label: text('nav:meetingNotes', 'Meeting notes'),
      keywords: text('places:meetingNotes', 'recordings transcripts minutes notetaker summary'),
      description: text('nav:meetingNotesHint', 'Recorded talks, with what was said and promised'),
      appId: 'meetings',
      count: () => import('./history/RecordingCount').then((file) => file.RecordingCount),
    },
  ],
  actions: [
    {
      label: text('nav:recordTalk', 'Record a conversation'),
      icon: Mic,
      href: '/intelligence/live/ai-notes?record',
      appId: 'meetings',
    },
  ],
  records: [{ kind: 'recording', label: text('nav:recording', 'Recording'), icon: AudioLines, href: recordingAddress }],
  parts: [
    {
      place: 'ended event',
      order: 10,
      appId: 'meetings',
      part: () => import('~/modules/meetings/services/NotesOfMeeting').then((file) => file.NotesOfMeeting),
    },
    {
      place: 'listener',
      order: 85,
      appId: 'meetings',
      part: () => import('./recording/NotesCompanion').then((file) => file.NotesCompanion),
    },
  ],
  live: [
    {
      table: 'notetaker_transcriptions',
      lists: [
        'notetaker-recordings',
        'notetaker-recording',
        'notetaker-count',
        'notetaker-promises',
        'notetaker-latest',
        'notetaker-metrics',
        'meeting-promises',
      ],
    },
    { table: 'meeting_promises', lists: ['meeting-promises', 'noted-promises'] },
    { table: 'rag_indexed_documents', lists: ['notetaker-indexed'] },
    {
      table: 'notetaker_scheduled_recordings',
      lists: ['meeting-notetaker-links', 'notetaker-bots'],
      isPersonal: true,
    },
    {
      table: 'notetaker_sms_consent_requests',
      lists: ['notetaker-consent-requests', 'notetaker-consent'],
      isPersonal: true,
    },
  ],
  connections: [
    {
      service: 'google-calendar',
      serves: text('notes:calendarMeetings', 'Meetings of Google Calendar, to record them'),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
