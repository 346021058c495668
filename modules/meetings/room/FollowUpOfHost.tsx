import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { FollowUpDialog } from '~/modules/meetings/services/followUp/FollowUpDialog'
import { meetingListQuery } from '~/modules/meetings/services/list/meetingListData'
import { useMeetingNotes } from '~/modules/meetings/services/words/meetingNotes'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** Whoever led a meeting and has notes of it is asked at once what becomes of them. */
export function FollowUpOfHost({ code }: { code: string }) {
  const notes = useMeetingNotes()
  const hasNotes = notes.code === code && notes.items.length > 0
  const { data } = useQuery({ ...meetingListQuery(useWorkspaceId(), useUserId()), enabled: hasNotes })
  const [isDone, setDone] = useState(false)
  const meeting = data?.find(({ meetingCode }) => meetingCode === code)
  return hasNotes && meeting && !isDone && <FollowUpDialog meeting={meeting} onClose={() => setDone(true)} />
}
