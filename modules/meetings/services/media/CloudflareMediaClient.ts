import type { RealtimeChannel } from '@supabase/realtime-js'
import { askUnitAs } from './askUnitAs'
import { captureCamera, captureMicrophone } from './captureDevices'
import { getDeviceHints } from './getDeviceHints'
import { mixTracks } from './mixTracks'
import { createRecordingMixer, type RecordingMixer } from './recordingMixer'
import { RemoteAudio } from './RemoteAudio'
import { type RemoteTrack, RemoteTracks } from './RemoteTracks'
import { type MediaSession, SfuConnection, StaleSession } from './SfuConnection'
import { type Broadcasts, broadcastEvents, type MeetingPresence, type TrackKind } from './signalling'
import { SpeakerDetection } from './SpeakerDetection'

export type ConnectionState = 'connected' | 'reconnecting' | 'disconnected'

export type MediaCallbacks = {
  /** Who is there, and what they show of themselves. */
  onPeersChange: (peers: MeetingPresence[]) => void
  onPeerLeft: (peerId: string) => void
  onSpeakingChange: (peerId: string, isSpeaking: boolean) => void
  onPeerVideoStarted: (peerId: string, track: MediaStreamTrack) => void
  onPeerVideoStopped: (peerId: string) => void
  onPeerScreenShareStarted: (peerId: string, track: MediaStreamTrack) => void
  onPeerScreenShareStopped: (peerId: string) => void
  onConnectionChange: (state: ConnectionState) => void
  onSameRoomDetected: (peerId: string) => void
  onSameRoomCleared: (peerId: string) => void
  onMixedAudioSourcesChanged: (sources: string[]) => void
  onLocalChange: () => void
}

export type MediaClientConfig = {
  userId: string
  displayName: string
  userRole: string
  token: string
  /** Carries presence and messages; it joins with the client. */
  channel: RealtimeChannel
  getNewSession: () => Promise<MediaSession>
  /** The others hear it from the backend, so that nobody can say it of somebody else. */
  tellMuted: (isMuted: boolean) => void
  callbacks: MediaCallbacks
}

/** Whoever is missing for less has only lost the line for a moment. */
const untilGone = 10_000
/** News of a track may be faster than the list of all that somebody sends. */
const untilEnded = 3000
const untilReconnection = 5000
const attempts = [0, 1000, 2000, 4000, 8000, 8000]
const localMixKey = 'local'
const maxConcurrentAudioTracks = 16

function maxConcurrentVideoTracks(): number {
  const { cores = 8, memoryGb = 8, isMobile } = getDeviceHints()
  return isMobile || cores <= 2 || memoryGb <= 2 ? 4 : cores <= 4 ? 6 : 9
}

/** Sends and receives sound and pictures of one meeting by a forwarding unit, and tells the others what it sends. */
export class CloudflareMediaClient {
  readonly config: MediaClientConfig
  private sfu: SfuConnection | undefined
  private wasExplicitLeave = false
  private connectionState: ConnectionState = 'connected'
  private recovery: Promise<void> | undefined
  private disconnectDebounceTimer: ReturnType<typeof setTimeout> | undefined

  /** What this person sends; the microphone without a film's sound. */
  readonly local: { audio?: MediaStreamTrack; video?: MediaStreamTrack; screen?: MediaStreamTrack } = {}
  isMuted = false
  private toldMuted = false
  isHandRaised = false
  /** Reads what the others say. */
  wantsWords = false
  /** The microphone could not be sent. */
  hasSilentMicrophone = false
  private screenAudio: MediaStreamTrack | undefined
  private screenAudioMixCleanup: (() => void) | undefined
  private readonly localPublishSeq = new Map<string, number>()
  /** Names of the tracks that the unit has by the present session. */
  private readonly published = new Set<string>()

  private readonly remote: RemoteTracks
  private readonly remoteAudio = new RemoteAudio()
  private readonly detection: SpeakerDetection
  private recordingMixer: RecordingMixer | undefined
  private readonly remoteVoices = new Map<string, MediaStreamTrack>()
  private presences = new Map<string, MeetingPresence>()
  /** People and tracks that the others' lists do not name any more. */
  private readonly missing = new Map<string, ReturnType<typeof setTimeout>>()
  private pendingBroadcastMessages: { event: keyof Broadcasts; payload: never }[] = []
  /** Somebody beside this person has the sound on. */
  private sameRoomActive = false

  constructor(config: MediaClientConfig) {
    this.config = config
    const { userId, channel, callbacks } = config
    this.remote = new RemoteTracks(
      userId,
      { cameras: maxConcurrentVideoTracks(), voices: maxConcurrentAudioTracks },
      { onTrack: (peerId, kind, track) => this.handleTrack(peerId, kind, track), onPeerLeft: callbacks.onPeerLeft },
    )
    this.detection = new SpeakerDetection(userId, {
      ...callbacks,
      onSpeakingChange: (peerId, isSpeaking) => {
        if (peerId !== userId) this.remote.handleSpeakingChanged(peerId, isSpeaking)
        callbacks.onSpeakingChange(peerId, isSpeaking)
      },
      broadcast: (isSpeaking) => this.broadcast('speaking-changed', { userId, isSpeaking }),
    })
    channel.on('presence', { event: 'sync' }, () => this.handlePresenceState())
    for (const event of broadcastEvents)
      channel.on('broadcast', { event }, ({ payload }) => this.receive(event, payload as never))
  }

  private trackName = (kind: TrackKind) => `${this.config.userId}:${kind}`

  /** Begins with the first session. Whatever is in `local` goes out. */
  async join(session: MediaSession): Promise<void> {
    this.connect(session)
    this.drainPendingBroadcasts()
    this.handlePresenceState()
    this.watchMicrophone()
    try {
      await this.pushAll()
    } catch (error) {
      // Whoever sees their own camera must not be the only one.
      console.warn('[CloudflareMediaClient] Not everything was sent:', error)
      await this.attemptReconnection(true)
    }
  }

  private connect(session: MediaSession): void {
    this.sfu?.close()
    this.published.clear()
    const sfu = new SfuConnection(session, askUnitAs(this.config.token))
    sfu.pc.onconnectionstatechange = () => sfu === this.sfu && this.handleConnectionStateChange()
    this.sfu = sfu
    this.remote.useLine({
      pull: ({ trackName, sessionId }: RemoteTrack) =>
        this.withSession(() => sfu.pullTrackFromCloudflare(trackName, sessionId)),
      close: (trackName) => void sfu.closeRemoteTrack(trackName),
    })
  }

  private async pushAll(): Promise<void> {
    const { video, screen } = this.local
    await this.updatePresence()
    if (this.outgoingSound()) await this.sendSound()
    if (video) await this.publish('video', video)
    if (screen) await this.publish('screen', screen)
    await this.updatePresence()
  }

  /** A session that the unit does not know any more is replaced, whoever finds out first. */
  private async withSession<Result>(work: () => Promise<Result>): Promise<Result> {
    try {
      return await work()
    } catch (error) {
      if (error instanceof StaleSession && !this.wasExplicitLeave) void this.attemptReconnection(true)
      throw error
    }
  }

  private async publish(kind: TrackKind, track: MediaStreamTrack): Promise<void> {
    const { sfu } = this
    if (!sfu) throw new Error('No PeerConnection')
    const trackName = this.trackName(kind)
    await this.withSession(() => sfu.pushTrackToCloudflare(track, trackName))
    if (sfu !== this.sfu) return
    this.published.add(trackName)
    this.bumpPublishSeq(trackName)
    this.announce(kind)
  }

  private async unpublish(kind: TrackKind): Promise<void> {
    const { userId } = this.config
    const trackName = this.trackName(kind)
    if (!this.published.delete(trackName)) return this.updatePresence()
    this.broadcast('track-removed', { userId, trackName, kind, seq: this.localPublishSeq.get(trackName) })
    await this.updatePresence()
    await this.sfu?.closeTrackOnCloudflare(trackName)
  }

  // What others hear of this person

  /** Begins with the time: a number after a reload must not be older than those that others remember. */
  private bumpPublishSeq(trackName: string): void {
    this.localPublishSeq.set(trackName, Math.max(Date.now(), (this.localPublishSeq.get(trackName) ?? 0) + 1))
  }

  private announce(kind: TrackKind): void {
    const { userId, displayName } = this.config
    const trackName = this.trackName(kind)
    const seq = this.localPublishSeq.get(trackName)
    if (this.sfu && this.published.has(trackName))
      this.broadcast('track-published', { userId, displayName, sessionId: this.sfu.sessionId, trackName, kind, seq })
  }

  private broadcast<Event extends keyof Broadcasts>(event: Event, payload: Broadcasts[Event]): void {
    const { channel } = this.config
    // Nobody hears whoever was led out of the meeting.
    if (channel.state === 'joined') void channel.send({ type: 'broadcast', event, payload })
  }

  async updatePresence(): Promise<void> {
    this.config.callbacks.onLocalChange()
    const { config, sfu, local, isMuted, isHandRaised } = this
    if (!sfu || this.wasExplicitLeave) return
    const isLive = { audio: Boolean(this.outgoingSound()), video: Boolean(local.video), screen: Boolean(local.screen) }
    const kinds = (['audio', 'video', 'screen'] as const).filter(
      (kind) => isLive[kind] && this.published.has(this.trackName(kind)),
    )
    const isSilent = isMuted || !local.audio
    if (isSilent !== this.toldMuted) config.tellMuted(isSilent)
    this.toldMuted = isSilent
    const presence: MeetingPresence = {
      userId: config.userId,
      displayName: config.displayName,
      sessionId: sfu.sessionId,
      role: config.userRole,
      isMuted: isSilent,
      isHandRaised,
      wantsWords: this.wantsWords,
      tracks: kinds.map((kind) => ({ trackName: this.trackName(kind), kind })),
    }
    await config.channel.track(presence)
  }

  raiseHand(isRaised: boolean): Promise<void> {
    this.isHandRaised = isRaised
    return this.updatePresence()
  }

  wantWords(): Promise<void> {
    this.wantsWords = true
    return this.updatePresence()
  }

  // What this person sends

  /** Answers whether the person is muted now. */
  toggleMute(): boolean {
    const { audio } = this.local
    if (!audio) {
      console.warn('[CloudflareMediaClient] toggleMute: no audio track found, localAudioStream=', false)
      return this.isMuted
    }
    this.isMuted = !this.isMuted
    this.detection.isMuted = this.isMuted
    if (audio.readyState === 'ended') {
      void this.reacquireAudioTrack()
      return this.isMuted
    }
    audio.enabled = !this.isMuted
    void this.updatePresence()
    return this.isMuted
  }

  /** The sound goes out once more, from a new microphone where the former has ended. */
  async reacquireAudioTrack(): Promise<void> {
    try {
      await this.switchAudioDevice()
    } catch (error) {
      console.warn('[CloudflareMediaClient] reacquireAudioTrack failed:', error)
      this.hasSilentMicrophone = true
      await this.updatePresence()
    }
  }

  /** Another microphone, or the first. It is off before it goes out, if the person is muted. */
  async switchAudioDevice(deviceId?: string): Promise<void> {
    const track = await captureMicrophone(deviceId)
    track.enabled = !this.isMuted
    this.local.audio?.stop()
    this.local.audio = track
    this.watchMicrophone()
    await this.sendSound()
    await this.updatePresence()
  }

  async startVideo(given?: MediaStreamTrack): Promise<MediaStreamTrack> {
    if (this.local.video) throw new Error('Video already started')
    const track = given?.readyState === 'live' ? given : await captureCamera()
    track.enabled = true
    this.local.video = track
    try {
      await this.publish('video', track)
    } catch (error) {
      // A camera that nobody sees must not stay on.
      track.stop()
      this.local.video = undefined
      await this.updatePresence()
      throw error
    }
    this.watchCamera(track)
    await this.updatePresence()
    return track
  }

  watchCamera(track: MediaStreamTrack): void {
    track.addEventListener('ended', () => this.local.video === track && void this.stopVideo())
  }

  async stopVideo(): Promise<void> {
    this.local.video?.stop()
    this.local.video = undefined
    await this.unpublish('video')
  }

  /** Answers null while the camera is off. */
  async switchCameraDevice(deviceId?: string): Promise<MediaStreamTrack | null> {
    if (!this.local.video) return null
    const track = await captureCamera(deviceId)
    await this.replaceVideoTrack(track)
    return track
  }

  /** Goes on with another picture, such as one that was worked on. */
  async replaceVideoTrack(track: MediaStreamTrack, { stopPrevious = true } = {}): Promise<void> {
    const former = this.local.video
    if (!former) return
    this.local.video = track
    try {
      await this.publish('video', track)
    } catch (error) {
      track.stop()
      this.local.video = former
      throw error
    }
    if (stopPrevious && former !== track) former.stop()
    this.watchCamera(track)
    await this.updatePresence()
  }

  /** The whole screen, a window or a tab, with its sound where the browser gives it. */
  async startScreenShare(): Promise<MediaStreamTrack | undefined> {
    const stream = await navigator.mediaDevices.getDisplayMedia({ video: { frameRate: { max: 15 } }, audio: true })
    const [track] = stream.getVideoTracks()
    if (!track) return undefined
    this.local.screen = track
    track.addEventListener('ended', () => this.local.screen === track && void this.stopScreenShare())
    try {
      await this.publish('screen', track)
    } catch (error) {
      stream.getTracks().forEach((one) => one.stop())
      this.local.screen = undefined
      await this.updatePresence()
      throw error
    }
    const [sound] = stream.getAudioTracks()
    if (sound) await this.mixScreenAudioIntoPublishedTrack(sound)
    await this.updatePresence()
    return track
  }

  async stopScreenShare(): Promise<void> {
    this.local.screen?.stop()
    this.local.screen = undefined
    await this.revertScreenAudioMix()
    await this.unpublish('screen')
  }

  /** The film is heard also while the person is muted, or has no microphone. */
  async mixScreenAudioIntoPublishedTrack(screenAudioTrack: MediaStreamTrack): Promise<void> {
    this.screenAudio = screenAudioTrack
    await this.sendSound()
  }

  async revertScreenAudioMix(): Promise<void> {
    if (!this.screenAudio) return
    this.screenAudio.stop()
    this.screenAudio = undefined
    if (this.local.audio) await this.sendSound()
    else await this.unpublish('audio')
  }

  private outgoingSound = () => this.local.audio ?? this.screenAudio

  private async sendSound(): Promise<void> {
    const endFormerMix = this.screenAudioMixCleanup
    this.screenAudioMixCleanup = undefined
    try {
      const sound = this.mixSound()
      if (sound) await this.publish('audio', sound)
      this.hasSilentMicrophone = false
    } catch (error) {
      this.hasSilentMicrophone = true
      console.warn('[CloudflareMediaClient] The microphone could not be sent:', error)
    }
    endFormerMix?.()
  }

  private mixSound(): MediaStreamTrack | undefined {
    const { audio: microphone } = this.local
    if (!this.screenAudio || !microphone) return this.outgoingSound()
    const { track, end } = mixTracks([this.screenAudio, microphone])
    this.screenAudioMixCleanup = end
    return track
  }

  private watchMicrophone(): void {
    const { audio } = this.local
    this.detection.isMuted = this.isMuted
    this.detection.stop(this.config.userId)
    if (!audio) return
    audio.enabled = !this.isMuted
    // A headset that is pulled out gives way to the next microphone.
    audio.onended = () => this.local.audio === audio && void this.reacquireAudioTrack()
    this.detection.createSpeakerDetector(audio, this.config.userId)
    this.recordingMixer?.setSource(localMixKey, audio)
  }

  // What comes from others

  private receive(event: keyof Broadcasts, payload: never): void {
    if (!this.sfu) this.pendingBroadcastMessages.push({ event, payload })
    else this.handlers[event](payload)
  }

  private drainPendingBroadcasts(): void {
    const messages = this.pendingBroadcastMessages
    this.pendingBroadcastMessages = []
    for (const { event, payload } of messages) this.handlers[event](payload)
  }

  private readonly handlers: { [Event in keyof Broadcasts]: (payload: Broadcasts[Event]) => void } = {
    'track-published': (track) => {
      this.keep(track.trackName)
      this.remote.handleTrackPublished(track)
    },
    'track-removed': (track) => this.remote.handleTrackRemoved(track),
    'speaking-changed': ({ userId, isSpeaking }) => {
      // Whoever is heard here is measured here.
      if (this.remoteVoices.has(userId)) return
      this.remote.handleSpeakingChanged(userId, isSpeaking)
      this.config.callbacks.onSpeakingChange(userId, isSpeaking)
    },
    leaving: ({ userId }) => this.cleanupPeer(userId),
    'sync-request': () => this.handleSyncRequest(),
    'same-room': ({ userId }) => this.config.callbacks.onSameRoomCleared(userId),
  }

  /** What the backend says of somebody else. */
  handleMuteChanged(userId: string, isMuted: boolean): void {
    this.remote.mutedStates.set(userId, isMuted)
    const known = this.presences.get(userId)
    if (!known || known.isMuted === isMuted) return
    this.presences.set(userId, { ...known, isMuted })
    this.config.callbacks.onPeersChange([...this.presences.values()])
  }

  private handleSyncRequest(): void {
    void this.updatePresence()
    for (const kind of ['audio', 'video', 'screen'] as const) this.announce(kind)
    if (this.sameRoomActive) this.broadcast('same-room', { userId: this.config.userId })
  }

  /** After a break of the line to the backend, in which messages were lost. */
  requestSync(): void {
    if (this.connectionState === 'disconnected') void this.attemptReconnection()
    if (this.sfu) this.broadcast('sync-request', { userId: this.config.userId })
  }

  private handlePresenceState(): void {
    if (!this.sfu) return
    const entries = Object.values(this.config.channel.presenceState<MeetingPresence>())
      .flatMap((all) => all.at(-1) ?? [])
      .filter((one) => one.userId && one.sessionId && one.userId !== this.config.userId)
    const here = new Set(entries.map(({ userId }) => userId))
    for (const id of this.presences.keys()) if (!here.has(id)) this.missSoon(id, untilGone, () => this.cleanupPeer(id))
    for (const presence of entries) {
      const { userId, displayName, sessionId, tracks } = presence
      const isMuted = this.remote.mutedStates.get(userId) ?? presence.isMuted
      this.keep(userId)
      this.presences.set(userId, { ...presence, isMuted })
      this.remote.meet(userId, sessionId, displayName)
      for (const track of tracks) {
        this.keep(track.trackName)
        this.remote.handleTrackPublished({ userId, displayName, sessionId, ...track })
      }
      for (const trackName of this.remote.peerTracks.get(userId) ?? []) {
        if (tracks.some((track) => track.trackName === trackName)) continue
        const kind = trackName.slice(userId.length + 1) as TrackKind
        this.missSoon(trackName, untilEnded, () => this.remote.handleTrackRemoved({ userId, trackName, kind }))
      }
    }
    this.detection.peers = this.presences.size
    this.config.callbacks.onPeersChange([...this.presences.values()])
  }

  private missSoon(name: string, time: number, end: () => void): void {
    if (this.missing.has(name)) return
    const timer = setTimeout(() => {
      this.missing.delete(name)
      end()
    }, time)
    this.missing.set(name, timer)
  }

  private keep(name: string): void {
    clearTimeout(this.missing.get(name))
    this.missing.delete(name)
  }

  cleanupPeer(peerId: string): void {
    this.keep(peerId)
    if (!this.presences.delete(peerId)) return
    this.remote.cleanupPeer(peerId)
    this.config.callbacks.onPeersChange([...this.presences.values()])
  }

  private handleTrack(peerId: string, kind: TrackKind, track: MediaStreamTrack | undefined): void {
    const { callbacks } = this.config
    if (kind === 'video')
      return track ? callbacks.onPeerVideoStarted(peerId, track) : callbacks.onPeerVideoStopped(peerId)
    if (kind === 'screen')
      return track ? callbacks.onPeerScreenShareStarted(peerId, track) : callbacks.onPeerScreenShareStopped(peerId)
    this.recordingMixer?.setSource(`peer:${peerId}`, track)
    if (track) {
      this.remoteVoices.set(peerId, track)
      this.remoteAudio.play(peerId, track)
      this.detection.createSpeakerDetector(track, peerId)
    } else {
      this.remoteVoices.delete(peerId)
      this.remoteAudio.end(peerId)
      this.detection.stop(peerId)
    }
  }

  setVisibleVideoPeers = (peerIds: readonly string[] | null): void => this.remote.setVisibleVideoPeers(peerIds)
  ensureVideoPulledForPeer = (peerId: string): void => this.remote.ensureVideoPulledForPeer(peerId)
  switchSpeakerDevice = (deviceId: string): void => this.remoteAudio.switchSpeakerDevice(deviceId)

  /** Neither hears nor is heard here: somebody beside this person has the sound on. */
  silence(isSilenced: boolean): void {
    this.sameRoomActive = isSilenced
    this.remoteAudio.mute(isSilenced)
    if (!isSilenced) return
    if (!this.isMuted) this.toggleMute()
    this.broadcast('same-room', { userId: this.config.userId })
  }

  /** All voices in one stream. It is mixed from the first call on. */
  getMixedAudioStream(): MediaStream {
    if (!this.recordingMixer) {
      this.recordingMixer = createRecordingMixer(this.config.callbacks.onMixedAudioSourcesChanged)
      if (this.local.audio) this.recordingMixer.setSource(localMixKey, this.local.audio)
      for (const [peerId, track] of this.remoteVoices) this.recordingMixer.setSource(`peer:${peerId}`, track)
    }
    return this.recordingMixer.stream
  }

  // Getting back

  private setConnectionState(state: ConnectionState): void {
    if (state === this.connectionState) return
    this.connectionState = state
    this.config.callbacks.onConnectionChange(state)
  }

  private handleConnectionStateChange(): void {
    const state = this.sfu?.pc.connectionState
    if (this.wasExplicitLeave) return
    if (state === 'connected' || state === 'failed') {
      clearTimeout(this.disconnectDebounceTimer)
      this.disconnectDebounceTimer = undefined
    }
    if (state === 'failed') void this.attemptReconnection()
    if (state !== 'disconnected') return
    this.disconnectDebounceTimer ??= setTimeout(() => {
      this.disconnectDebounceTimer = undefined
      if (this.sfu?.pc.connectionState !== 'connected') void this.attemptReconnection()
    }, untilReconnection)
  }

  /** One at a time, whoever asks for it. A session that the unit does not know cannot be mended, only replaced. */
  attemptReconnection(isStale = false): Promise<void> {
    if (this.wasExplicitLeave) return Promise.resolve()
    this.recovery ??= this.reconnect(isStale).finally(() => {
      this.recovery = undefined
    })
    return this.recovery
  }

  private async reconnect(isStale: boolean): Promise<void> {
    this.setConnectionState('reconnecting')
    for (const [index, wait] of attempts.entries()) {
      await new Promise((resolve) => setTimeout(resolve, wait))
      if (this.wasExplicitLeave) return
      if (index === 0 && !isStale && (await this.sfu?.attemptIceRestart())) break
      try {
        const session = await this.config.getNewSession()
        if (this.wasExplicitLeave) return
        this.connect(session)
        await this.pushAll()
        await this.sfu?.whenConnected()
        break
      } catch (error) {
        console.warn('[CloudflareMediaClient] No connection yet:', error)
        if (index === attempts.length - 1) return this.setConnectionState('disconnected')
      }
    }
    this.setConnectionState('connected')
  }

  leave(): void {
    if (this.wasExplicitLeave) return
    this.wasExplicitLeave = true
    this.broadcast('leaving', { userId: this.config.userId })
    clearTimeout(this.disconnectDebounceTimer)
    for (const timer of this.missing.values()) clearTimeout(timer)
    this.remote.end()
    this.remoteAudio.endAll()
    this.detection.stopAll()
    this.screenAudioMixCleanup?.()
    this.screenAudio?.stop()
    for (const track of Object.values(this.local)) track.stop()
    this.recordingMixer?.close()
    this.sfu?.close()
  }
}
