import { Link } from 'react-router'
import { linkButton } from '~/modules/calendar/services/JoinLink'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMeetingNotetakerLinks } from './notetakerLinks'
import { recordingAddress } from './recordingAddress'

type Props = {
  /** The code of the meeting. */
  recordId?: string
  /** Leaves out notes from before this moment: a series has some of each time. */
  since?: number
}

/** Leads from a meeting that is over to what was written down there. */
export function NotesOfMeeting({ recordId: code = '', since = 0 }: Props) {
  const { t } = useTranslation('meeting')
  const { transcriptionId: id, createdAt = '' } = useMeetingNotetakerLinks([code]).data?.get(code) ?? {}
  if (!id || Date.parse(createdAt) < since) return null
  return (
    <Link to={recordingAddress(id)} className={linkButton('primary')}>
      {t('meetings.list.notes', 'Notes')}
    </Link>
  )
}
