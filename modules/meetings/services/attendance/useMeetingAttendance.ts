import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** A meeting that somebody was in and has not said yet whether it was work. */
export type PendingMeeting = {
  meetingId: string
  title: string
  startedAt: string
  endedAt: string
  durationSeconds: number
  workspaceId: string
}

/** The person's own meetings of a period that wait for an answer, the latest first. */
export function usePendingMeetingAttendance(periodStart: Date | undefined, periodEnd: Date | undefined) {
  const userId = useAuthUser().user?.id
  const [start, end] = [periodStart?.toISOString() ?? '', periodEnd?.toISOString() ?? '']
  return useQuery({
    queryKey: ['pending-meeting-attendance', userId, start, end],
    queryFn: async ({ signal }): Promise<PendingMeeting[]> => {
      const { data } = await backendClient
        .rpc('get_pending_meeting_attendance', { p_period_start: start, p_period_end: end })
        .abortSignal(signal)
        .throwOnError()
      return data.map((row) => ({
        meetingId: row.meeting_id,
        title: row.title,
        startedAt: row.started_at,
        endedAt: row.ended_at,
        durationSeconds: row.duration_seconds,
        workspaceId: row.workspace_id,
      }))
    },
    enabled: Boolean(userId && start && end),
  })
}

type Answer = { meeting: PendingMeeting; response: 'confirmed' | 'declined'; isBillable?: boolean }

/** Counts a meeting as hours, or not. The database writes entry and answer together, once however often it is asked. */
export function useConfirmMeetingAttendance(failureTitle: string) {
  const userId = useAuthUser().user?.id
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async ({ meeting, response, isBillable = false }: Answer): Promise<{ timeEntryId: string | null }> => {
      if (!userId) throw new Error('No user')
      const answer = {
        p_meeting_id: meeting.meetingId,
        p_started_at: meeting.startedAt,
        p_response: response,
        p_is_billable: isBillable,
      }
      const { data } = await backendClient.rpc('confirm_meeting_attendance', answer).throwOnError()
      return { timeEntryId: data }
    },
    onSettled: () =>
      Promise.all(
        ['pending-meeting-attendance', 'time-entries', 'ops-linked-meetings'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      ),
    meta: { failureTitle },
  })
}

/** How many meetings a colleague was in, and what they have said of them. */
export type AttendanceReconciliation = {
  userId: string
  meetingsAttended: number
  meetingsLogged: number
  meetingsDenied: number
  meetingsPending: number
}

/** For HR, who alone gets an answer. */
export function useMeetingAttendanceReconciliation(periodStart: Date, periodEnd: Date) {
  const workspaceId = useWorkspaceId()
  const [start, end] = [periodStart.toISOString(), periodEnd.toISOString()]
  return useQuery({
    queryKey: ['meeting-attendance-reconciliation', workspaceId, start, end],
    queryFn: async ({ signal }): Promise<AttendanceReconciliation[]> => {
      const { data } = await backendClient
        .rpc('get_meeting_attendance_reconciliation', {
          p_workspace_id: workspaceId,
          p_period_start: start,
          p_period_end: end,
        })
        .abortSignal(signal)
        .throwOnError()
      return data.map((row) => ({
        userId: row.user_id,
        meetingsAttended: Number(row.meetings_attended) || 0,
        meetingsLogged: Number(row.meetings_logged) || 0,
        meetingsDenied: Number(row.meetings_denied) || 0,
        meetingsPending: Number(row.meetings_pending) || 0,
      }))
    },
    enabled: workspaceId !== '',
  })
}
