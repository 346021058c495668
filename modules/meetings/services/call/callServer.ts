import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { MediaSession } from '~/modules/meetings/services/media/SfuConnection'

export type Door = {
  title: string
  company: string
  color: string | null
  isColleague: boolean
  entry: 'open' | 'knock' | 'over' | 'removed' | 'closed'
  needsPasscode: boolean
}

/** Whom the backend knows to be there, at the door or still expected. */
export type MeetingPerson = {
  id: string
  name: string
  role: 'host' | 'participant'
  state: 'inside' | 'waiting' | 'invited'
  isGuest: boolean
}

export type SeatState = 'waiting' | 'inside' | 'left' | 'declined' | 'removed' | 'ended' | 'moved'

export type Standing = {
  state: SeatState
  role?: MeetingPerson['role']
  people: MeetingPerson[]
} & Partial<MediaSession>

export type Seat = { seatId: string; meetingId: string; token: string; isElsewhere?: undefined }

const ask = <Answer>(body: object, token?: string) =>
  callAsVisitor<Answer>('/functions/v1/meeting-manager', body, token)

export const readDoor = (code: string) => ask<Door>({ action: 'door', code })

export type Entry = { code: string; name?: string; passcode?: string; isMoving?: boolean }
export const takeSeat = (entry: Entry) => ask<Seat | { isElsewhere: true }>({ action: 'join', ...entry })

/** Tells that this person is still there, and hears how things stand. */
export const stay = (token: string, isNew = false) => ask<Standing>({ action: 'stay', isNew }, token)
export const leaveSeat = (token: string) => ask({ action: 'leave' }, token)

export type HostAct = 'admit' | 'decline' | 'remove' | 'mute' | 'end'
export const actAsHost = (token: string, action: HostAct, seatId?: string) => ask({ action, seatId }, token)
