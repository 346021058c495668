export type SessionDescription = { type: 'offer' | 'answer'; sdp: string }

/** A track on its way in ("local") or out ("remote"), as the person at the other end sees it. */
export type MediaTrack = { location?: 'local' | 'remote'; trackName?: string; mid?: string; sessionId?: string }

export type MediaCall = {
  sessionId: string
  path: '/tracks/new' | '/renegotiate' | '/tracks/close'
  body: { tracks?: MediaTrack[]; sessionDescription?: SessionDescription; force?: boolean }
}

/** What the forwarding unit says, ours and the hosted one alike. */
export type MediaAnswer = {
  tracks?: (MediaTrack & { errorCode?: string; errorDescription?: string })[]
  sessionDescription?: SessionDescription
  requiresImmediateRenegotiation?: boolean
  /** The unit does not know the session any more. */
  staleSession?: boolean
  errorCode?: string | number
  errorDescription?: string
}

export const missingTrack = { errorCode: 'not_found_track_error', errorDescription: 'The track is not there' }
