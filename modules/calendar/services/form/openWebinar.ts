import { createHostedMeeting, updateHostedMeeting } from '~/modules/calendar/services/hostedMeetings'
import { hostedProvider } from './eventForm'

/** Makes a room for a webinar, and answers what its event keeps of it. */
export async function openWebinar(workspaceId: string, title: string) {
  const made = await createHostedMeeting({ workspaceId, title })
  if (!made.result) throw new Error(made.error ?? 'The meeting could not be made')
  const { meetingId, meetingCode, joinUrl } = made.result
  const set = await updateHostedMeeting({ meetingId, format: 'webinar' })
  if (!set.result) throw new Error(set.error ?? 'The meeting could not be changed')
  return { meetingProvider: hostedProvider, meetingId, meetingCode, meetingLink: joinUrl }
}
