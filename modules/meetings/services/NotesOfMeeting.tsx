import { Link } from 'react-router'
import { linkButton } from '~/modules/calendar/services/JoinLink'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNow } from '~/shared/ui/useNow'
import { useMeetingNotetakerLinks } from './notetakerLinks'
import { recordingAddress } from './recordingAddress'

const halfDay = 12 * 3_600_000

type Props = {
  /** The code of the meeting. */
  recordId?: string
  /** Only those that were made just now count. A series has some of each time. */
  isJustOver?: boolean
}

/** Leads from a meeting that is over to what was written down there. */
export function NotesOfMeeting({ recordId: code = '', isJustOver }: Props) {
  const { t } = useTranslation('meeting')
  const { transcriptionId: id, createdAt = '' } = useMeetingNotetakerLinks([code]).data?.get(code) ?? {}
  const now = useNow()
  if (!id || (isJustOver && now.getTime() - Date.parse(createdAt) > halfDay)) return null
  return (
    <Link to={recordingAddress(id)} className={linkButton('primary')}>
      {t('meetings.list.notes', 'Notes')}
    </Link>
  )
}
