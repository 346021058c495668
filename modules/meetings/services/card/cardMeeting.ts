import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type Visitor = {
  id: string
  name: string
  userId: string | null
  joinedAt: string | null
  leftAt: string | null
}

export type CardMeeting = {
  title: string
  status: string | null
  scheduledAt: string | null
  startedAt: string | null
  endedAt: string | null
  /** The host has ended it for all: its link leads nowhere any more. */
  isClosed: boolean
  visitors: Visitor[]
}

/** The code in the address of a room. */
export const meetingCodeIn = (path: string): string | undefined => /^\/chat\/meet\/([\w-]+)$/.exec(path)?.[1]

/** Null for one that is gone, or of another workspace. */
export const meetingCardQuery = (code: string) =>
  queryOptions({
    queryKey: ['meeting-card', code],
    queryFn: async ({ signal }): Promise<CardMeeting | null> => {
      const { data } = await backendClient
        .from('meetings')
        .select(
          `title, status, scheduled_at, started_at, ended_at, ended_by,
           visitors:video_meeting_participants(id, display_name, user_id, joined_at, left_at)`,
        )
        .eq('meeting_code', code)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return (
        data && {
          title: data.title,
          status: data.status,
          scheduledAt: data.scheduled_at,
          startedAt: data.started_at,
          endedAt: data.ended_at,
          isClosed: data.ended_by !== null,
          visitors: data.visitors.map((one) => ({
            id: one.id,
            name: one.display_name ?? '',
            userId: one.user_id,
            joinedAt: one.joined_at,
            leftAt: one.left_at,
          })),
        }
      )
    },
  })

export type CardState =
  | { kind: 'running'; people: Visitor[] }
  | { kind: 'ended'; at: string; people: Visitor[] }
  | { kind: 'planned'; at: string }
  | { kind: 'empty' }
  | { kind: 'cancelled' }

export function cardStateOf(meeting: CardMeeting, now: Date): CardState {
  const { status, scheduledAt, startedAt, endedAt, visitors } = meeting
  if (status === 'cancelled') return { kind: 'cancelled' }
  const came = visitors.filter(({ joinedAt }) => joinedAt)
  const inside = came.filter(({ leftAt }) => !leftAt)
  if (status === 'live' && inside.length > 0) return { kind: 'running', people: inside }
  if (status !== 'live' && scheduledAt && new Date(scheduledAt) > now) return { kind: 'planned', at: scheduledAt }
  // The backend takes it for ended a little after the last one has left.
  const at =
    endedAt ??
    came
      .flatMap(({ leftAt }) => leftAt ?? [])
      .toSorted()
      .at(-1)
  if (!at) return { kind: 'empty' }
  // Of a series only those who were there the last time.
  return { kind: 'ended', at, people: came.filter(({ leftAt }) => !startedAt || !leftAt || leftAt >= startedAt) }
}
