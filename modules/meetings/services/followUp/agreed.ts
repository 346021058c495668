import { useQuery } from '@tanstack/react-query'
import type { MeetingListItem } from '~/modules/meetings/services/list/meetingList'
import { meetingPromisesQuery } from '~/modules/meetings/services/promises/meetingPromises'
import { useMeetingNotes } from '~/modules/meetings/services/words/meetingNotes'

/** What was written down in the meeting, and what was heard in this browser besides. */
export function useAgreed({ meetingId, meetingCode }: Pick<MeetingListItem, 'meetingId' | 'meetingCode'>) {
  const { data: noted = [] } = useQuery(meetingPromisesQuery(meetingId))
  const heard = useMeetingNotes()
  const isSame = heard.code !== '' && heard.code === meetingCode
  return [...noted, ...(isSame ? heard.items.filter(({ id }) => !noted.some((one) => one.id === id)) : [])]
}
