/** Somebody else who presents. */
export type MeetingPeer = {
  id: string
  /** The seat in our meeting, for those whom a hosted service names otherwise. */
  customParticipantId?: string
  audioEnabled: boolean
  audioTrack?: MediaStreamTrack
  videoEnabled: boolean
  videoTrack?: MediaStreamTrack
  screenShareEnabled: boolean
  /** A hosted service sends the sound of a film by itself, our own unit within that of its presenter. */
  screenShareTracks?: { video?: MediaStreamTrack; audio?: MediaStreamTrack }
}

type Emitter<Events extends string, Payload = unknown> = {
  on: (event: Events, listener: (payload: Payload) => void) => unknown
  removeAllListeners: () => unknown
}

type Roster = Emitter<
  'participantJoined' | 'participantLeft' | 'audioUpdate' | 'videoUpdate' | 'screenShareUpdate',
  MeetingPeer
> & { toArray: () => MeetingPeer[] }

/** What a webinar asks of the service that carries it. The hosted one and our own forwarding unit both do this. */
export type MeetingObject = {
  self: Emitter<'audioUpdate' | 'videoUpdate' | 'screenShareUpdate'> & {
    audioEnabled: boolean
    audioTrack?: MediaStreamTrack
    videoEnabled: boolean
    videoTrack?: MediaStreamTrack
    screenShareEnabled: boolean
    screenShareTracks?: { video?: MediaStreamTrack }
    enableAudio: (track?: MediaStreamTrack) => Promise<void>
    disableAudio: () => unknown
    enableVideo: (track?: MediaStreamTrack) => Promise<void>
    disableVideo: () => unknown
    enableScreenShare: () => Promise<void>
    disableScreenShare: () => unknown
    setDevice: (device: MediaDeviceInfo) => Promise<void>
  }
  participants: { joined: Roster; active: Roster; removeAllListeners: () => unknown }
  meta: Emitter<'mediaConnectionUpdate', { state: string }>
  join: () => Promise<void>
  leave: () => Promise<void>
}
