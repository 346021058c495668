import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { MeetingPlan } from './meetings'
import { cancelMeeting, saveMeeting } from './meetingsData'

/** Everything that shows meetings. */
const meetingLists = ['meeting', 'home-meetings', 'home-events']

/** Planning, changing and cancelling a meeting; its people are told by the database. */
export function useMeetingChanges() {
  const { t } = useTranslation('essentials')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  // Not waited for: a meeting read anew would replace the form before it has closed.
  const onSuccess = () => {
    for (const list of meetingLists) void queryClient.invalidateQueries({ queryKey: [list] })
  }
  const save = useMutation({
    mutationFn: ({ id, plan }: { id: string; plan: MeetingPlan }) => saveMeeting(workspaceId, id, plan),
    onSuccess,
    meta: { failureTitle: t('meetings.notSaved', 'The meeting could not be saved') },
  })
  const cancel = useMutation({
    mutationFn: cancelMeeting,
    onSuccess,
    meta: { failureTitle: t('meetings.notCancelled', 'The meeting could not be cancelled') },
  })
  return { save, cancel }
}
