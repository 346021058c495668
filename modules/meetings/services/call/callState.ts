import { useSyncExternalStore } from 'react'
import type { ConnectionState } from '~/modules/meetings/services/media/CloudflareMediaClient'
import type { MeetingFormat } from '~/packages/core/meetings/meetingAccess'
import type { MeetingPerson, SeatState } from './callServer'

export type Peer = {
  id: string
  name: string
  isMuted: boolean
  isHandRaised: boolean
  /** Reads what is said, or has notes taken of it. */
  wantsWords: boolean
  video?: MediaStreamTrack
  screen?: MediaStreamTrack
}

export type Reaction = { id: string; emoji: string; senderName: string; x: number }

/** Told to whoever cannot see it. */
export type CallNews = { kind: 'came' | 'went' | 'hand' | 'knocked'; name: string; id: number }

export type Call = {
  phase: 'none' | 'joining' | 'waiting' | 'inside' | 'ended'
  /** Why it ended, if not by this person. */
  ending?: SeatState
  code: string
  meetingId: string
  title: string
  /** The conversation whose huddle this is. Meetings have none. */
  channelId?: string
  color: string | null
  startedAt: number
  isGuest: boolean
  role: MeetingPerson['role']
  format: MeetingFormat
  livestream: 'idle' | 'live' | 'ended'
  /** How many people outside watch a webinar. */
  watching: number
  connection: ConnectionState
  own: Peer
  hasMicrophone: boolean
  /** The microphone is on, but could not be sent. */
  hasSilentMicrophone: boolean
  peers: readonly Peer[]
  people: readonly MeetingPerson[]
  /** Who of the others has a tile. */
  shown: readonly string[]
  /** In which order this person has put the tiles of a huddle. */
  order: readonly string[]
  speaking: ReadonlySet<string>
  reactions: readonly Reaction[]
  /** Who seems to sit in the same room. */
  sameRoomPeer?: string
  /** What this person says can be written down. */
  hasSpeech: boolean
  isSilenced: boolean
  mixedSources: number
  /** Who records it for its notes. */
  recordedBy: string | null
  news?: CallNews
}

export const noCall: Call = {
  phase: 'none',
  code: '',
  meetingId: '',
  title: '',
  color: null,
  startedAt: 0,
  isGuest: false,
  role: 'participant',
  format: 'group_call',
  livestream: 'idle',
  watching: 0,
  connection: 'connected',
  own: { id: '', name: '', isMuted: true, isHandRaised: false, wantsWords: false },
  hasMicrophone: false,
  hasSilentMicrophone: false,
  peers: [],
  people: [],
  shown: [],
  order: [],
  speaking: new Set(),
  reactions: [],
  hasSpeech: true,
  isSilenced: false,
  mixedSources: 0,
  recordedBy: null,
}

let state = noCall
const listeners = new Set<() => void>()

export const currentCall = (): Call => state

/** For what is no component. */
export const followCall = (listener: () => void) => follow(listener)

export function changeCall(part: Partial<Call>): void {
  state = { ...state, ...part }
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Somebody here wants to read what is said. */
export const areWordsWanted = ({ own, peers }: Call): boolean => own.wantsWords || peers.some((one) => one.wantsWords)

/** A part of the running call. Who asks for one voice draws again only when that one begins or ends. */
export const useCall = <Part>(choose: (call: Call) => Part): Part => useSyncExternalStore(follow, () => choose(state))
