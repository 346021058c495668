import { useQuery } from '@tanstack/react-query'
import { Video } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { subscribePresence } from '~/packages/core/people/presence'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Person } from '~/shared/people/Person'
import { CopyField } from '~/shared/sharing/CopyField'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'

async function findMeeting(workspaceId: string, code: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('meetings')
    .select('id, title, status, scheduled_at, people:video_meeting_participants(user_id)')
    .eq('workspace_id', workspaceId)
    .eq('meeting_code', code)
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  return data
}

/** Where the link of a meeting leads: who is there, and who is still expected. */
export function MeetingRoomScreen() {
  const { t, i18n } = useTranslation('comms')
  const { code = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const meeting = useQuery({
    queryKey: ['meeting', workspaceId, 'room', code],
    queryFn: ({ signal }) => findMeeting(workspaceId, code, signal),
    enabled: workspaceId !== '',
  })
  const present = usePresent(meeting.data?.id)
  return (
    <Page title={meeting.data?.title ?? t('calendar.meeting', 'Meeting')} width="form">
      <QueryView query={meeting} errorTitle={t('calendar.meetingNotLoaded', 'The meeting could not be loaded')}>
        {(found) => {
          if (!found || found.status === 'cancelled') {
            return (
              <EmptyState
                icon={Video}
                title={t('calendar.noMeeting', 'This meeting does not take place')}
                text={t('calendar.noMeetingText', 'It was called off, or its link was changed.')}
              />
            )
          }
          const expected = found.people.flatMap(({ user_id }) =>
            user_id && !present.includes(user_id) ? [user_id] : [],
          )
          return (
            <div className="grid gap-8">
              {found.scheduled_at && (
                <p className="text-sm text-muted-foreground">
                  {new Date(found.scheduled_at).toLocaleString(i18n.language, {
                    dateStyle: 'full',
                    timeStyle: 'short',
                  })}
                </p>
              )}
              <People title={t('calendar.here', 'Here now')} people={present} />
              {expected.length > 0 && <People title={t('calendar.expected', 'Expected')} people={expected} />}
              <CopyField
                label={t('calendar.meetingLink', 'Link to the meeting')}
                value={location.origin + location.pathname}
              />
            </div>
          )
        }}
      </QueryView>
    </Page>
  )
}

/** Whoever has the page of the meeting open. */
function usePresent(meetingId: string | undefined): string[] {
  const userId = useUserId()
  const [present, setPresent] = useState<string[]>([])
  useEffect(() => {
    if (!meetingId || !userId) return undefined
    return subscribePresence(`meeting-${meetingId}`, userId, (ids) => setPresent([...ids])).release
  }, [meetingId, userId])
  return present.includes(userId) || !userId ? present : [userId, ...present]
}

function People({ title, people }: { title: string; people: string[] }) {
  return (
    <section>
      <h2 className="heading mb-2 text-lg">{title}</h2>
      <ul className="divide-y rounded-lg border bg-card px-4">
        {people.map((id) => (
          <li key={id} className="flex min-h-12 items-center text-sm">
            <Person id={id} size={28} />
          </li>
        ))}
      </ul>
    </section>
  )
}
