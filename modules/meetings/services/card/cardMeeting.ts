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

export type CardState =
  | { kind: 'running'; people: Visitor[] }
  | { kind: 'ended'; at: string; people: Visitor[] }
  | { kind: 'planned'; at: string }
  | { kind: 'empty' }
  | { kind: 'cancelled' }

/** How long the room of one that was ended for all stays closed, though its planned time is still to come. */
const closedFor = 15 * 60_000

export function cardStateOf(meeting: CardMeeting, now: Date): CardState {
  const { status, scheduledAt, startedAt, endedAt, visitors } = meeting
  if (status === 'cancelled') return { kind: 'cancelled' }
  const came = visitors.filter(({ joinedAt }) => joinedAt)
  const inside = came.filter(({ leftAt }) => !leftAt)
  if (status === 'live' && inside.length > 0) return { kind: 'running', people: inside }
  const isShut = meeting.isClosed && endedAt !== null && now.getTime() - Date.parse(endedAt) < closedFor
  if (status !== 'live' && !isShut && scheduledAt && new Date(scheduledAt) > now)
    return { kind: 'planned', at: scheduledAt }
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
