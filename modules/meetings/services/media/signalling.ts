export type TrackKind = 'audio' | 'video' | 'screen'

/** A track is called `<who>:<kind>`: each person sends one of a kind. */
export const peerIdOf = (trackName: string): string => trackName.slice(0, trackName.indexOf(':'))
export const kindOf = (trackName: string) => trackName.slice(trackName.indexOf(':') + 1) as TrackKind

/** `seq` grows with each publishing of a name, so that late news of an earlier one does no harm. */
export type PublishedTrack = {
  userId: string
  displayName?: string
  sessionId: string
  trackName: string
  kind: TrackKind
  seq?: number
}

export type RemovedTrack = { userId: string; trackName: string; kind: TrackKind; seq?: number }

/** What each person shows of themselves to whoever comes later. Until the backend says who is muted, `isMuted` does. */
export type MeetingPresence = {
  userId: string
  displayName: string
  sessionId: string
  role: string
  isMuted: boolean
  isHandRaised: boolean
  wantsWords: boolean
  tracks: { trackName: string; kind: TrackKind }[]
}

/** What people in a meeting tell each other. The forwarding unit itself tells nobody who is there. */
export type Broadcasts = {
  'track-published': PublishedTrack
  'track-removed': RemovedTrack
  'speaking-changed': { userId: string; isSpeaking: boolean }
  leaving: { userId: string }
  /** Whoever was away for a moment asks the others to tell of themselves again. */
  'sync-request': { userId: string }
  /** Somebody has turned the sound off, since a colleague beside them has it on. */
  'same-room': { userId: string }
}

export const broadcastEvents = [
  'track-published',
  'track-removed',
  'speaking-changed',
  'leaving',
  'sync-request',
  'same-room',
] as const satisfies (keyof Broadcasts)[]
