import type { RealtimeChannel } from '@supabase/realtime-js'
import { captureCamera, captureMicrophone } from './captureDevices'
import { type AnnouncedTrack, chooseTracks } from './chooseTracks'
import { getDeviceHints } from './getDeviceHints'
import { createRecordingMixer, type RecordingMixer } from './recordingMixer'
import { type MediaSession, SfuConnection, StaleSession, type TrackKind } from './SfuConnection'
import {
  createSameRoomDetector,
  getAudioContext,
  measureEnergy,
  nextSpeaking,
  silent,
  type SpeakingRecord,
} from './speaking'

export type ConnectionState = 'connected' | 'reconnecting' | 'disconnected'

/** What each person shows of themselves to all others of the meeting. */
export type MeetingPresence = {
  userId: string
  displayName: string
  sessionId: string
  isMuted: boolean
  isHandRaised: boolean
  tracks: { trackName: string; kind: TrackKind }[]
}

type Callbacks = {
  onPeersChange: (peers: MeetingPresence[]) => void
  onPeerLeft: (peerId: string) => void
  onSpeakingChange: (peerId: string, isSpeaking: boolean) => void
  /** A track arrived, or with undefined ended. */
  onTrackChange: (peerId: string, kind: 'video' | 'screen', track: MediaStreamTrack | undefined) => void
  onConnectionChange: (state: ConnectionState) => void
  onSameRoomChange: (peerId: string | undefined) => void
  onMixedAudioSourcesChanged: (sources: string[]) => void
  onLocalChange: () => void
}

type Config = {
  userId: string
  displayName: string
  token: string
  /** Carries presence and messages; it joins with the client. */
  channel: RealtimeChannel
  getNewSession: () => Promise<MediaSession>
  callbacks: Callbacks
}

/** Whoever is missing for less has only lost the line for a moment. */
const untilGone = 10_000
const untilReconnection = 5000
const attempts = [0, 1000, 2000, 4000, 8000, 8000, 8000, 8000]

const mostCameras = () => {
  const { cores = 8, memoryGb = 8, isMobile } = getDeviceHints()
  return isMobile || cores <= 2 || memoryGb <= 2 ? 4 : cores <= 4 ? 6 : 9
}

/** Sends and receives sound and pictures of one meeting by a forwarding unit, and tells the others what it sends. */
export class CloudflareMediaClient {
  readonly config: Config
  private sfu: SfuConnection | undefined
  private wasExplicitLeave = false
  private connectionState: ConnectionState = 'connected'
  private recovery: Promise<void> | undefined
  private disconnectDebounceTimer: ReturnType<typeof setTimeout> | undefined

  /** What this person sends; the microphone without a film's sound. */
  readonly local: { audio?: MediaStreamTrack; video?: MediaStreamTrack; screen?: MediaStreamTrack } = {}
  isMuted = false
  isHandRaised = false
  /** The microphone could not be sent. */
  hasSilentMicrophone = false
  private screenAudio: MediaStreamTrack | undefined
  private screenAudioMixCleanup: (() => void) | undefined

  private peers = new Map<string, MeetingPresence>()
  private readonly missingSince = new Map<string, ReturnType<typeof setTimeout>>()
  private visibleVideoPeers: ReadonlySet<string> | null = null
  /** Names of the tracks that are there or on their way, with the session they come from. */
  private readonly pulled = new Map<string, string>()
  private readonly failedPullCooldownUntil = new Map<string, number>()
  private isChoosing = false
  private readonly audioElements = new Map<string, HTMLAudioElement>()
  private selectedSpeakerId = 'default'
  private isSilenced = false

  private readonly cleanups = new Map<string, () => void>()
  private readonly latestPeerEnergy = new Map<string, number>()
  private readonly speakingStates = new Map<string, SpeakingRecord>()
  private readonly lastSpokeAt = new Map<string, number>()
  private readonly sameRoomDetector: ReturnType<typeof createSameRoomDetector>
  private recordingMixer: RecordingMixer | undefined

  constructor(config: Config) {
    this.config = config
    this.sameRoomDetector = createSameRoomDetector(config.userId, config.callbacks.onSameRoomChange)
    config.channel
      .on('presence', { event: 'sync' }, () => this.handlePresenceState())
      .on('broadcast', { event: 'leaving' }, ({ payload }) => this.cleanupPeer(String(payload.userId)))
  }

  private trackName = (kind: TrackKind) => `${this.config.userId}:${kind}`

  /** Begins with the first session. Whatever is in `local` goes out. */
  async join(session: MediaSession): Promise<void> {
    this.connect(session)
    this.watchMicrophone()
    await this.pushAll()
  }

  private connect(session: MediaSession): void {
    this.sfu?.close()
    this.pulled.clear()
    const sfu = new SfuConnection(session, this.config.token, (name, track) => this.handleTrack(name, track))
    sfu.pc.onconnectionstatechange = () => sfu === this.sfu && this.handleConnectionStateChange()
    this.sfu = sfu
  }

  private async pushAll(): Promise<void> {
    const { video, screen } = this.local
    await this.updatePresence()
    await this.sendSound()
    if (video) await this.push('video', video)
    if (screen) await this.push('screen', screen)
    await this.updatePresence()
    void this.chooseRemoteTracks()
  }

  private async push(kind: TrackKind, track: MediaStreamTrack): Promise<void> {
    if (!this.sfu) throw new Error('No PeerConnection')
    try {
      await this.sfu.pushTrackToCloudflare(track, this.trackName(kind))
    } catch (error) {
      if (error instanceof StaleSession) void this.attemptReconnection(true)
      throw error
    }
  }

  // What others see of this person

  async updatePresence(): Promise<void> {
    this.config.callbacks.onLocalChange()
    const { config, sfu, local, isMuted, isHandRaised } = this
    if (!sfu || this.wasExplicitLeave) return
    const sent = { ...local, audio: this.hasSilentMicrophone ? undefined : (local.audio ?? this.screenAudio) }
    const kinds = (['audio', 'video', 'screen'] as const).filter((kind) => sent[kind]?.readyState === 'live')
    const presence: MeetingPresence = {
      userId: config.userId,
      displayName: config.displayName,
      sessionId: sfu.sessionId,
      isMuted: isMuted || !local.audio,
      isHandRaised,
      tracks: kinds.map((kind) => ({ trackName: this.trackName(kind), kind })),
    }
    await config.channel.track(presence)
  }

  raiseHand(isRaised: boolean): Promise<void> {
    this.isHandRaised = isRaised
    return this.updatePresence()
  }

  toggleMute(): boolean {
    this.isMuted = !this.isMuted
    if (this.local.audio?.readyState === 'ended') void this.reacquireAudioTrack()
    else if (this.local.audio) this.local.audio.enabled = !this.isMuted
    void this.updatePresence()
    return this.isMuted
  }

  /** Sends the microphone, with the sound of a shared film while there is one. */
  private async sendSound(): Promise<void> {
    const { audio } = this.local
    if (audio) audio.enabled = !this.isMuted
    const sound = this.mixSound()
    if (!sound) return
    try {
      await this.push('audio', sound)
      this.hasSilentMicrophone = false
    } catch (error) {
      this.hasSilentMicrophone = true
      console.warn('[CloudflareMediaClient] The microphone could not be sent:', error)
    }
  }

  async reacquireAudioTrack(): Promise<void> {
    try {
      await this.useMicrophone(await captureMicrophone())
    } catch (error) {
      console.warn('[CloudflareMediaClient] reacquireAudioTrack failed:', error)
    }
  }

  /** Another microphone, or the first. It is off before it goes out, if the person is muted. */
  async useMicrophone(track: MediaStreamTrack): Promise<void> {
    track.enabled = !this.isMuted
    this.local.audio?.stop()
    this.local.audio = track
    this.watchMicrophone()
    await this.sendSound()
    await this.updatePresence()
  }

  async startVideo(given?: MediaStreamTrack): Promise<void> {
    const track = given?.readyState === 'live' ? given : await captureCamera()
    const former = this.local.video
    this.local.video = track
    try {
      await this.push('video', track)
    } catch (error) {
      track.stop()
      this.local.video = undefined
      await this.updatePresence()
      throw error
    }
    if (former !== track) former?.stop()
    track.addEventListener('ended', () => this.local.video === track && void this.stopVideo())
    await this.updatePresence()
  }

  async stopVideo(): Promise<void> {
    this.local.video?.stop()
    this.local.video = undefined
    await this.updatePresence()
    await this.sfu?.closeTrackOnCloudflare(this.trackName('video'))
  }

  async startScreenShare(): Promise<void> {
    const stream = await navigator.mediaDevices.getDisplayMedia({ video: { frameRate: { max: 15 } }, audio: true })
    const [track] = stream.getVideoTracks()
    if (!track) return
    const end = () => this.local.screen === track && void this.stopScreenShare()
    this.local.screen = track
    track.addEventListener('ended', end)
    try {
      await this.push('screen', track)
    } catch (error) {
      stream.getTracks().forEach((one) => one.stop())
      this.local.screen = undefined
      await this.updatePresence()
      throw error
    }
    this.screenAudio = stream.getAudioTracks()[0]
    if (this.screenAudio) await this.sendSound()
    await this.updatePresence()
  }

  async stopScreenShare(): Promise<void> {
    this.local.screen?.stop()
    this.local.screen = undefined
    await this.revertScreenAudioMix()
    await this.updatePresence()
    await this.sfu?.closeTrackOnCloudflare(this.trackName('screen'))
  }

  /** The sound that goes out: the microphone, and a film that is heard also while the person is muted. */
  private mixSound(): MediaStreamTrack | undefined {
    this.screenAudioMixCleanup?.()
    this.screenAudioMixCleanup = undefined
    const { audio: microphone } = this.local
    if (!this.screenAudio || !microphone) return this.screenAudio ?? microphone
    const audio = getAudioContext()
    const destination = audio.createMediaStreamDestination()
    const sources = [this.screenAudio, microphone].map((track) =>
      audio.createMediaStreamSource(new MediaStream([track])),
    )
    for (const source of sources) source.connect(destination)
    const [mix] = destination.stream.getAudioTracks()
    this.screenAudioMixCleanup = () => {
      for (const source of sources) source.disconnect()
      mix?.stop()
    }
    return mix
  }

  private async revertScreenAudioMix(): Promise<void> {
    if (!this.screenAudio) return
    this.screenAudio.stop()
    this.screenAudio = undefined
    if (this.local.audio) await this.sendSound()
    else await this.sfu?.closeTrackOnCloudflare(this.trackName('audio'))
  }

  // What this person hears and sees of others

  private handlePresenceState(): void {
    const entries = Object.values(this.config.channel.presenceState<MeetingPresence>()).flatMap(
      (all) => all.at(-1) ?? [],
    )
    const there = new Map(
      entries
        .filter((one) => one.userId && one.sessionId && one.userId !== this.config.userId)
        .map((one) => [one.userId, one]),
    )
    for (const id of this.peers.keys()) {
      if (there.has(id) || this.missingSince.has(id)) continue
      this.missingSince.set(
        id,
        setTimeout(() => this.cleanupPeer(id), untilGone),
      )
    }
    for (const [id, presence] of there) {
      clearTimeout(this.missingSince.get(id))
      this.missingSince.delete(id)
      this.peers.set(id, presence)
    }
    this.config.callbacks.onPeersChange([...this.peers.values()])
    void this.chooseRemoteTracks()
  }

  private cleanupPeer(peerId: string): void {
    clearTimeout(this.missingSince.get(peerId))
    this.missingSince.delete(peerId)
    if (!this.peers.delete(peerId)) return
    this.lastSpokeAt.delete(peerId)
    this.config.callbacks.onPeerLeft(peerId)
    this.config.callbacks.onPeersChange([...this.peers.values()])
    void this.chooseRemoteTracks()
  }

  setVisibleVideoPeers(peerIds: string[] | null): void {
    this.visibleVideoPeers = peerIds && new Set(peerIds)
    void this.chooseRemoteTracks()
  }

  private wantedTracks(): AnnouncedTrack[] {
    const announced = [...this.peers.values()].flatMap(({ userId: peerId, sessionId, tracks }) =>
      tracks.map((track) => ({ ...track, peerId, sessionId })),
    )
    return chooseTracks(announced, {
      visible: this.visibleVideoPeers,
      lastSpokeAt: this.lastSpokeAt,
      muted: new Set([...this.peers.values()].flatMap(({ userId, isMuted }) => (isMuted ? userId : []))),
      pulled: new Set(this.pulled.keys()),
      mostCameras: mostCameras(),
      mostVoices: 16,
    })
  }

  /** Fetches what is wanted and gives back the rest, until both agree. Anything that changes meanwhile is seen in the next round. */
  private async chooseRemoteTracks(): Promise<void> {
    if (this.isChoosing) return
    this.isChoosing = true
    try {
      for (;;) {
        const { sfu } = this
        if (!sfu || this.wasExplicitLeave || this.recovery) return
        const wanted = new Map(this.wantedTracks().map((track) => [track.trackName, track]))
        const ended = [...this.pulled].flatMap(([name, session]) =>
          wanted.get(name)?.sessionId === session ? [] : name,
        )
        const now = Date.now()
        const missing = [...wanted.values()].filter(
          ({ trackName }) => !this.pulled.has(trackName) && (this.failedPullCooldownUntil.get(trackName) ?? 0) <= now,
        )
        if (ended.length === 0 && missing.length === 0) return
        for (const name of ended) this.forgetTrack(name)
        if (missing.length > 0) await this.pull(sfu, missing.slice(0, 10))
        if (ended.length > 0) await sfu.closeRemoteTracks(ended)
      }
    } finally {
      this.isChoosing = false
    }
  }

  private async pull(sfu: SfuConnection, tracks: AnnouncedTrack[]): Promise<void> {
    for (const { trackName, sessionId } of tracks) this.pulled.set(trackName, sessionId)
    const failed = await sfu
      .pullTracksFromCloudflare(tracks.map(({ trackName, sessionId }) => ({ trackName, sessionId })))
      .catch((error: unknown) => {
        if (error instanceof StaleSession) void this.attemptReconnection(true)
        else console.warn('[CloudflareMediaClient] Tracks did not come:', error)
        return tracks.map(({ trackName }) => trackName)
      })
    if (failed.length === 0 || sfu !== this.sfu) return
    for (const name of failed) {
      this.pulled.delete(name)
      this.failedPullCooldownUntil.set(name, Date.now() + 1500)
    }
    setTimeout(() => void this.chooseRemoteTracks(), 1600)
  }

  private handleTrack(trackName: string, track: MediaStreamTrack): void {
    const [peerId = '', kind] = trackName.split(':')
    if (kind === 'audio') this.setupRemoteAudio(track, peerId)
    else if (kind === 'video' || kind === 'screen') this.config.callbacks.onTrackChange(peerId, kind, track)
  }

  private forgetTrack(trackName: string): void {
    this.pulled.delete(trackName)
    const [peerId = '', kind] = trackName.split(':')
    if (kind === 'audio') this.endRemoteAudio(peerId)
    else if (kind === 'video' || kind === 'screen') this.config.callbacks.onTrackChange(peerId, kind, undefined)
  }

  private setupRemoteAudio(track: MediaStreamTrack, peerId: string): void {
    this.endRemoteAudio(peerId)
    const element = document.createElement('audio')
    element.autoplay = true
    element.hidden = true
    element.muted = this.isSilenced
    element.dataset.zorvexMeetingAudio = peerId
    element.srcObject = new MediaStream([track])
    this.audioElements.set(peerId, element)
    document.body.append(element)
    void this.routeToSpeaker(element)
    // Without a click the browser may refuse to play; the first one on the page begins it.
    element.play().catch(() => document.addEventListener('click', () => void element.play(), { once: true }))
    this.watchEnergy(peerId, track)
    this.recordingMixer?.setSource(`peer:${peerId}`, track)
  }

  private endRemoteAudio(peerId: string): void {
    const element = this.audioElements.get(peerId)
    if (!element) return
    element.pause()
    element.srcObject = null
    element.remove()
    this.audioElements.delete(peerId)
    this.stopWatching(peerId)
    this.recordingMixer?.setSource(`peer:${peerId}`, undefined)
  }

  private async routeToSpeaker(element: HTMLAudioElement): Promise<void> {
    const id = this.selectedSpeakerId === 'default' ? '' : this.selectedSpeakerId
    if ('setSinkId' in element) await element.setSinkId(id).catch(() => undefined)
  }

  switchSpeakerDevice(deviceId: string): void {
    this.selectedSpeakerId = deviceId
    for (const element of this.audioElements.values()) void this.routeToSpeaker(element)
  }

  /** Neither hears nor is heard here: somebody beside this person has the sound on. */
  silence(isSilenced: boolean): void {
    this.isSilenced = isSilenced
    for (const element of this.audioElements.values()) element.muted = isSilenced
    if (isSilenced && !this.isMuted) this.toggleMute()
  }

  // Who speaks

  private watchMicrophone(): void {
    const { audio } = this.local
    this.stopWatching(this.config.userId)
    if (!audio) return
    this.watchEnergy(this.config.userId, audio)
    this.recordingMixer?.setSource('local', audio)
  }

  private watchEnergy(peerId: string, track: MediaStreamTrack): void {
    const isOwn = peerId === this.config.userId
    const stop = measureEnergy(track, (energy) => {
      const avgEnergy = isOwn && this.isMuted ? 0 : energy
      this.latestPeerEnergy.set(peerId, avgEnergy)
      if (isOwn && !this.isMuted && !this.isSilenced) this.sameRoomDetector.feed(this.latestPeerEnergy)
      const before = this.speakingStates.get(peerId) ?? silent
      const next = isOwn && this.isMuted ? silent : nextSpeaking(before, { avgEnergy, now: Date.now() })
      this.speakingStates.set(peerId, next)
      if (next.speaking) this.lastSpokeAt.set(peerId, Date.now())
      if (next.speaking !== before.speaking) this.config.callbacks.onSpeakingChange(peerId, next.speaking)
    })
    this.cleanups.set(peerId, stop)
  }

  private stopWatching(peerId: string): void {
    this.cleanups.get(peerId)?.()
    this.cleanups.delete(peerId)
    this.latestPeerEnergy.delete(peerId)
    if (this.speakingStates.get(peerId)?.speaking) this.config.callbacks.onSpeakingChange(peerId, false)
    this.speakingStates.delete(peerId)
    if (peerId !== this.config.userId) this.sameRoomDetector.removePeer(peerId)
  }

  /** All voices in one stream. It is mixed from the first call on. */
  getMixedAudioStream(): MediaStream {
    if (!this.recordingMixer) {
      this.recordingMixer = createRecordingMixer(this.config.callbacks.onMixedAudioSourcesChanged)
      if (this.local.audio) this.recordingMixer.setSource('local', this.local.audio)
      for (const [peerId, { srcObject }] of this.audioElements)
        if (srcObject instanceof MediaStream)
          this.recordingMixer.setSource(`peer:${peerId}`, srcObject.getAudioTracks()[0])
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
    this.recovery ??= this.reconnect(isStale).finally(() => {
      this.recovery = undefined
      void this.chooseRemoteTracks()
    })
    return this.recovery
  }

  private async reconnect(isStale: boolean): Promise<void> {
    this.setConnectionState('reconnecting')
    for (const [index, wait] of attempts.entries()) {
      await new Promise((resolve) => setTimeout(resolve, wait))
      if (this.wasExplicitLeave) return
      if (index === 0 && !isStale && (await this.sfu?.attemptIceRestart())) return this.setConnectionState('connected')
      try {
        const session = await this.config.getNewSession()
        if (this.wasExplicitLeave) return
        this.connect(session)
        await this.pushAll()
        await this.sfu?.whenConnected()
        return this.setConnectionState('connected')
      } catch (error) {
        console.warn('[CloudflareMediaClient] No connection yet:', error)
      }
    }
    this.setConnectionState('disconnected')
  }

  leave(): void {
    if (this.wasExplicitLeave) return
    this.wasExplicitLeave = true
    void this.config.channel.send({ type: 'broadcast', event: 'leaving', payload: { userId: this.config.userId } })
    clearTimeout(this.disconnectDebounceTimer)
    for (const timer of this.missingSince.values()) clearTimeout(timer)
    for (const peerId of this.audioElements.keys()) this.endRemoteAudio(peerId)
    this.stopWatching(this.config.userId)
    this.screenAudioMixCleanup?.()
    this.screenAudio?.stop()
    for (const track of Object.values(this.local)) track.stop()
    this.recordingMixer?.close()
    this.sfu?.close()
  }
}
