import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ComingMeetings } from './ComingMeetings'
import { MeetingForm } from './MeetingForm'
import { newPlan, planTimes } from './meetings'
import { meetingQuery, type Meeting } from './meetingsData'
import { MeetingView } from './MeetingView'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'

type Props = {
  /** Of a meeting, "new" to plan one, or "all" for those to come. */
  id: string
  onClose: () => void
}

export function MeetingDialog({ id, onClose }: Props) {
  if (id === 'new') return <NewMeeting onClose={onClose} />
  if (id === 'all') return <ComingMeetings onClose={onClose} />
  return <KnownMeeting id={id} onClose={onClose} />
}

function NewMeeting({ onClose }: Pick<Props, 'onClose'>) {
  const [id] = useState(() => crypto.randomUUID())
  const [plan] = useState(() => newPlan(new Date()))
  return <MeetingForm isNew id={id} plan={plan} onClose={onClose} />
}

/** Its host may change a meeting that is still to come; everybody else reads when and where it is. */
function KnownMeeting({ id, onClose }: Props) {
  const { t } = useTranslation('essentials')
  const userId = useUserId()
  const query = useQuery(meetingQuery(useWorkspaceId(), id))
  const meeting = query.data
  if (!meeting) {
    return (
      <Dialog size="sm" title={t('meetings.one', 'Meeting')} onClose={onClose}>
        <QueryView query={query} size="panel" errorTitle={t('meetings.notLoaded', 'The meeting could not be loaded')}>
          {() => <p className="pb-2 text-sm">{t('meetings.gone', 'This meeting is no longer there.')}</p>}
        </QueryView>
      </Dialog>
    )
  }
  if (meeting.hostId !== userId || meeting.status !== 'scheduled') {
    return <MeetingView meeting={meeting} onClose={onClose} />
  }
  return <MeetingForm isNew={false} id={id} plan={planOf(meeting, userId)} onClose={onClose} />
}

const planOf = ({ title, start, end, people, location, link }: Meeting, hostId: string) => ({
  title,
  ...planTimes(start, end ?? start),
  people: people.filter((person) => person !== hostId),
  place: link ?? location ?? '',
})
