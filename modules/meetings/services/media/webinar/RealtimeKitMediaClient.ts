/*
 * Sends a presenter's microphone, camera and screen through a meeting object and brings in the
 * sound and pictures of the others. Local changes end in `takeLocalTracks`, which reads back what
 * the meeting object really sends and passes it to speaker detection, the recording mixer and the
 * presence. Remote changes go through `reconcileRoster`, which can run again at any time, and
 * `cleanupPeer`, which takes a person away. The signalling channel runs beside this with its own
 * retries, and its presence decides who is listed. `userId` is set from `join` until `leave` and
 * keeps late timers from acting after the end.
 */
import type { RealtimeChannel } from '@supabase/realtime-js'
import { captureCamera, captureMicrophone } from '~/modules/meetings/services/media/captureDevices'
import type { ConnectionState, MediaCallbacks } from '~/modules/meetings/services/media/CloudflareMediaClient'
import type { MeetingMediaClient } from '~/modules/meetings/services/media/meetingMediaClient'
import { createRecordingMixer, type RecordingMixer } from '~/modules/meetings/services/media/recordingMixer'
import { RemoteAudio } from '~/modules/meetings/services/media/RemoteAudio'
import type { MediaSession } from '~/modules/meetings/services/media/SfuConnection'
import type { MeetingPresence } from '~/modules/meetings/services/media/signalling'
import { SpeakerDetection } from '~/modules/meetings/services/media/SpeakerDetection'
import type { ForwardedMeeting } from './forwardedMeeting'
import type { MeetingObject, MeetingPeer } from './meetingObject'

type Config = {
  userId: string
  displayName: string
  userRole: string
  /**
   * Called only when the answer differs from the last one told. A missing or ended microphone
   * counts as muted.
   */
  tellMuted: (isMuted: boolean) => void
  callbacks: MediaCallbacks
  /** Opens the meeting at the hosted service, or by the forwarding unit. */
  openMeeting: (session: MediaSession, onPublished: () => void) => Promise<MeetingObject | ForwardedMeeting>
  /** The channel for the room's own signalling, a new one each time. */
  openChannel: () => RealtimeChannel
  closeChannel: (channel: RealtimeChannel) => void
  /** Whether the camera is sent along with the sound. */
  defaultVideo: boolean
}

type Tracks = { audio?: MediaStreamTrack; video?: MediaStreamTrack }

const tag = '[RealtimeKitMediaClient]'
/**
 * How long `join` waits for the signalling channel before it goes on without it.
 */
const longestWait = 5000
const mostRetries = 5
/** A line that comes back within this time was never lost. */
const grace = 5000

/**
 * Sound, detection and presences are all looked up by this id, so it has to equal the `userId` in
 * a person's presence. Otherwise `cleanupPeer` would end their sound but leave them in the list.
 */
const peerIdOf = ({ customParticipantId, id }: MeetingPeer) => customParticipantId ?? id

/** Presents a webinar by a meeting object, and tells the others of it over a channel without which it goes on all the same. */
export class RealtimeKitMediaClient implements MeetingMediaClient {
  private readonly config: Config
  meeting: MeetingObject | null = null
  /**
   * Set only if `openMeeting` gave an object with `follow`. It then describes the tracks sent for
   * the presence, and learns from the presences of others what to fetch.
   */
  private forwarded: ForwardedMeeting | undefined
  private broadcastChannel: RealtimeChannel | null = null
  private broadcastRetryTimer: ReturnType<typeof setTimeout> | null = null
  private broadcastRetryCount = 0
  /**
   * Null before `join` and after `leave`. Connection changes are not told and channel retries do
   * not run while it is null.
   */
  private userId: string | null = null
  private reconnectGraceTimer: ReturnType<typeof setTimeout> | null = null
  private _connectionState: ConnectionState = 'disconnected'
  private readonly remoteAudio = new RemoteAudio()
  /**
   * The last voice track attached for each person. It spares a second detector for the same track
   * and fills a mixer that is made later.
   */
  private readonly remoteAudioTracks = new Map<string, MediaStreamTrack>()
  /**
   * Made when somebody first asks for the mixed sound. Until then the calls to `setSource` are
   * skipped.
   */
  private recordingMixer: RecordingMixer | null = null
  private readonly detection: SpeakerDetection
  /**
   * The others only, by user id, as the channel last showed them.
   */
  private readonly presences = new Map<string, MeetingPresence>()
  private toldMuted = false
  /** Chosen while its owner was muted. It is sent once they turn it on. */
  private nextMicrophone: MediaStreamTrack | undefined

  readonly local: MeetingMediaClient['local'] = {}
  isMuted = false
  isHandRaised = false
  wantsWords = false
  hasSilentMicrophone = false

  constructor(config: Config) {
    this.config = config
    // Everybody who presents hears all others, and measures them.
    this.detection = new SpeakerDetection(config.userId, { ...config.callbacks, broadcast: () => undefined })
  }

  /**
   * The order matters: the user id comes first, because connection changes are told only with it,
   * and the listeners are there before the meeting is joined, so that nothing said meanwhile is
   * lost. The channel comes last and can delay the end by five seconds at most.
   */
  async join(session: MediaSession): Promise<void> {
    const { userId, openMeeting } = this.config
    this.userId = userId
    const opened = await openMeeting(session, () => void this.updatePresence())
    this.forwarded = 'follow' in opened ? opened : undefined
    const meeting = 'follow' in opened ? opened.meeting : opened
    this.meeting = meeting
    this.listenTo(meeting)
    await meeting.join()
    this.setConnectionState('connected')
    await this.startProducing({ audio: this.local.audio, video: this.local.video })
    // Whoever was there before may cause no further event, so the lists are read once.
    this.reconcileRoster()
    await this.subscribeBroadcastChannel(userId)
  }

  private listenTo({ self, participants: { joined }, meta }: MeetingObject): void {
    const { callbacks } = this.config
    for (const event of ['audioUpdate', 'videoUpdate', 'screenShareUpdate'] as const) {
      self.on(event, () => this.takeLocalTracks())
      joined.on(event, (peer) => {
        const id = peerIdOf(peer)
        // Stops are told from here, since `reconcileRoster` only reports pictures that are on.
        if (event === 'videoUpdate' && !peer.videoEnabled) callbacks.onPeerVideoStopped(id)
        if (event === 'screenShareUpdate' && !peer.screenShareEnabled) callbacks.onPeerScreenShareStopped(id)
        if (event === 'audioUpdate' && peer.audioTrack) this.attachRemoteAudio(id, peer.audioTrack)
        this.reconcileRoster()
      })
    }
    joined.on('participantJoined', () => this.reconcileRoster())
    joined.on('participantLeft', (peer) => this.cleanupPeer(peerIdOf(peer)))
    meta.on('mediaConnectionUpdate', ({ state }) => this.followConnection(state))
  }

  private followConnection(state: string): void {
    if (state === 'connected') {
      if (this.reconnectGraceTimer) clearTimeout(this.reconnectGraceTimer)
      this.reconnectGraceTimer = null
      return this.setConnectionState('connected')
    }
    // Other states, such as one on the way to a connection, change nothing and leave a running
    // timer alone.
    if (state !== 'disconnected' && state !== 'failed') return
    this.setConnectionState('reconnecting')
    // Gives up after 5000 * 4 ms, which is 20 seconds. A second report of the loss keeps the first
    // timer, so repeated failures do not put off the end.
    this.reconnectGraceTimer ??= setTimeout(() => this.setConnectionState('disconnected'), grace * 4)
  }

  private setConnectionState(state: ConnectionState): void {
    // A state that is reported twice is told once.
    if (this._connectionState === state) return
    this._connectionState = state
    if (this.userId) this.config.callbacks.onConnectionChange(state)
  }

  /**
   * Joins the same meeting object again, so its listeners stay in place. A failure is not thrown:
   * the caller learns of it by the state "disconnected".
   */
  async attemptReconnection(): Promise<void> {
    this.setConnectionState('reconnecting')
    try {
      await this.meeting?.join()
      this.setConnectionState('connected')
    } catch {
      this.setConnectionState('disconnected')
    }
  }

  // What this person sends

  /** What they chose to send. Tracks that are not wanted end. */
  async startProducing({ audio, video }: Tracks): Promise<void> {
    const self = this.meeting?.self
    if (!self) return
    try {
      // While muted, the given track is ended rather than kept, which also frees the microphone.
      // If the meeting object already sends sound, the given track is not needed and ends too.
      if (this.isMuted) {
        self.disableAudio()
        audio?.stop()
      } else if (self.audioEnabled) audio?.stop()
      else await self.enableAudio(audio)
      this.hasSilentMicrophone = false
    } catch (error) {
      // The error stops here, so that a missing microphone does not keep the camera from starting.
      this.hasSilentMicrophone = true
      console.error(`${tag} The microphone could not be sent:`, error)
    }
    if (!this.config.defaultVideo) video?.stop()
    else if (self.videoEnabled) video?.stop()
    else if (video) {
      await self
        .enableVideo(video)
        .catch((error: unknown) => console.warn(`${tag} Default video start failed, continuing audio-only:`, error))
    }
    this.takeLocalTracks()
  }

  /**
   * The meeting object has the last word on what is sent, so this must run after each change to
   * it. Its call to `updatePresence` also tells the owner, even when no track differs.
   */
  private takeLocalTracks(): void {
    const self = this.meeting?.self
    if (!self) return
    const { audioTrack: audio, videoTrack, screenShareTracks } = self
    // A track can still be there after its device is gone, so only a live one counts. Camera and
    // screen go by their flags instead.
    this.local.audio = audio?.readyState === 'live' ? audio : undefined
    this.local.video = self.videoEnabled ? videoTrack : undefined
    this.local.screen = self.screenShareEnabled ? screenShareTracks?.video : undefined
    this.detection.isMuted = this.isMuted
    if (this.local.audio) this.detection.createSpeakerDetector(this.local.audio, this.config.userId)
    // Doing this repeatedly is harmless: the mixer takes out the old source of that name first,
    // and without a track it leaves it out.
    this.recordingMixer?.setSource('local', this.local.audio)
    void this.updatePresence()
  }

  /**
   * Answers the new state at once, while the microphone may still be starting. Without a meeting
   * nothing changes.
   */
  toggleMute(): boolean {
    const self = this.meeting?.self
    if (!self) return this.isMuted
    this.isMuted = !this.isMuted
    if (this.isMuted) self.disableAudio()
    else {
      // A microphone chosen while muted goes before the old one. It was switched off when it was
      // captured, so it has to be enabled here or it would send silence.
      const track = this.nextMicrophone ?? this.local.audio
      this.nextMicrophone = undefined
      if (track) track.enabled = true
      // The old track may have ended in the meantime. A new one is then captured, and only if that
      // fails too is the microphone marked as silent.
      void self.enableAudio(track).catch(() => this.reacquireAudioTrack())
    }
    this.takeLocalTracks()
    return this.isMuted
  }

  /**
   * Captures first, so that a refusal throws before anything has changed. While muted the track
   * only waits, switched off, and an earlier waiting one is stopped because nothing else here
   * would end it.
   */
  async switchAudioDevice(deviceId?: string): Promise<void> {
    const track = await captureMicrophone(deviceId)
    if (this.isMuted) {
      track.enabled = false
      this.nextMicrophone?.stop()
      this.nextMicrophone = track
    } else await this.meeting?.self.enableAudio(track)
    this.takeLocalTracks()
  }

  async reacquireAudioTrack(): Promise<void> {
    try {
      await this.switchAudioDevice()
      this.hasSilentMicrophone = false
    } catch (error) {
      this.hasSilentMicrophone = true
      console.warn(`${tag} reacquireAudioTrack failed:`, error)
    }
    // `switchAudioDevice` told its news before `hasSilentMicrophone` was set, so the owner is told
    // once more.
    void this.updatePresence()
  }

  /**
   * Unlike in `startProducing`, a failure reaches the caller, who asked for the camera.
   */
  async startVideo(given?: MediaStreamTrack): Promise<MediaStreamTrack> {
    const track = given ?? (await captureCamera())
    await this.meeting?.self.enableVideo(track)
    this.takeLocalTracks()
    return track
  }

  // The meeting object hears by itself that a camera was unplugged.
  watchCamera = (): void => undefined

  async stopVideo(): Promise<void> {
    await this.meeting?.self.disableVideo()
    this.takeLocalTracks()
  }

  /**
   * With the camera off no device is opened, and the answer is null.
   */
  async switchCameraDevice(deviceId?: string): Promise<MediaStreamTrack | null> {
    return this.local.video ? this.startVideo(await captureCamera(deviceId)) : null
  }

  async startScreenShare(): Promise<MediaStreamTrack> {
    const self = this.meeting?.self
    if (!self) throw new Error('Not joined')
    await self.enableScreenShare()
    // `enableScreenShare` can end without an error although nothing is shared, so the flag
    // decides. The error bears the name that browsers use for a refused capture, and callers can
    // treat both alike.
    if (!self.screenShareEnabled) {
      console.warn(
        `${tag} The screen is not shared: the question was closed, or capture is blocked. See the "display-capture" permission of an embedding frame, and the screen recording permission of the system.`,
      )
      throw new DOMException('Screen share was cancelled or blocked', 'NotAllowedError')
    }
    const track = self.screenShareTracks?.video
    if (!track) throw new Error('No screen-share video track after enableScreenShare')
    this.takeLocalTracks()
    return track
  }

  async stopScreenShare(): Promise<void> {
    await this.meeting?.self.disableScreenShare()
    this.takeLocalTracks()
  }

  // What comes from the others

  /** Brings sound and pictures in line with who is there. It only adds. */
  reconcileRoster(): void {
    if (!this.meeting) return
    const { callbacks } = this.config
    const { joined, active } = this.meeting.participants
    const seen = new Set<string>()
    // Somebody can be in both lists. The first entry of an id counts, so `joined` goes before
    // `active`.
    for (const peer of [...joined.toArray(), ...active.toArray()]) {
      const id = peerIdOf(peer)
      if (seen.has(id)) continue
      seen.add(id)
      const { audioTrack, audioEnabled, videoTrack, videoEnabled, screenShareEnabled, screenShareTracks } = peer
      if (audioTrack && audioEnabled && this.remoteAudioTracks.get(id) !== audioTrack)
        this.attachRemoteAudio(id, audioTrack)
      // Told again on every run, also for a track already reported, so the callbacks have to bear
      // repeats.
      if (videoEnabled && videoTrack) callbacks.onPeerVideoStarted(id, videoTrack)
      if (screenShareEnabled && screenShareTracks?.video)
        callbacks.onPeerScreenShareStarted(id, screenShareTracks.video)
      // The sound of a shared screen is also ended here: without a track, `playFilm` takes it
      // away.
      this.playFilm(id, screenShareEnabled ? screenShareTracks?.audio : undefined)
    }
  }

  /**
   * Playing is asked for each time, but a detector and a mixer source are made only for a track
   * that is new for this person.
   */
  attachRemoteAudio(peerId: string, track: MediaStreamTrack): void {
    this.remoteAudio.play(peerId, track)
    if (this.remoteAudioTracks.get(peerId) === track) return
    this.remoteAudioTracks.set(peerId, track)
    this.detection.createSpeakerDetector(track, peerId)
    this.recordingMixer?.setSource(`peer:${peerId}`, track)
  }

  private playFilm(peerId: string, sound: MediaStreamTrack | undefined): void {
    // A name apart from that of the voice, so that film and voice sound together and neither
    // replaces the other, in the loudspeaker or in the mixer.
    const name = `${peerId} film`
    if (sound) this.remoteAudio.play(name, sound)
    else this.remoteAudio.end(name)
    this.recordingMixer?.setSource(name, sound)
  }

  cleanupPeer(peerId: string): void {
    this.playFilm(peerId, undefined)
    this.remoteAudio.end(peerId)
    this.remoteAudioTracks.delete(peerId)
    this.recordingMixer?.setSource(`peer:${peerId}`, undefined)
    this.detection.stop(peerId)
    // Both the meeting object and the channel can report that somebody left. Sound is cleared each
    // time, but only the first call finds the presence, so leaving is told once.
    if (!this.presences.delete(peerId)) return
    this.config.callbacks.onPeerLeft(peerId)
    this.config.callbacks.onPeersChange([...this.presences.values()])
  }

  silence(isSilenced: boolean): void {
    this.remoteAudio.mute(isSilenced)
    // Silencing also mutes one's own microphone. Lifting it brings back the others only; the
    // microphone stays muted until it is turned on.
    if (isSilenced && !this.isMuted) this.toggleMute()
  }

  switchSpeakerDevice(deviceId: string): void {
    this.remoteAudio.switchSpeakerDevice(deviceId || 'default')
    void navigator.mediaDevices?.enumerateDevices().then((devices) => {
      // The meeting object takes a whole device, not an id, so it is told only if the id is in the
      // list of outputs.
      const device = devices.find((one) => one.kind === 'audiooutput' && one.deviceId === deviceId)
      return device && this.meeting?.self.setDevice(device)
    })
  }

  // Few people present: all their pictures come.
  setVisibleVideoPeers = (): void => undefined
  ensureVideoPulledForPeer = (): void => undefined

  getMixedAudioStream(): MediaStream | undefined {
    if (!this.meeting) return undefined
    if (!this.recordingMixer) {
      this.recordingMixer = createRecordingMixer(this.config.callbacks.onMixedAudioSourcesChanged)
      // The mixer starts empty, so the voices already there are put in now. Later ones come
      // through `takeLocalTracks` and `attachRemoteAudio`.
      this.recordingMixer.setSource('local', this.local.audio)
      for (const [peerId, track] of this.remoteAudioTracks) this.recordingMixer.setSource(`peer:${peerId}`, track)
    }
    return this.recordingMixer.stream
  }

  // What people tell each other

  handleMuteChanged(userId: string, isMuted: boolean): void {
    const known = this.presences.get(userId)
    // Someone without a presence is passed over, and an unchanged state is not told. The next sync
    // of the channel replaces what is set here.
    if (!known || known.isMuted === isMuted) return
    this.presences.set(userId, { ...known, isMuted })
    this.config.callbacks.onPeersChange([...this.presences.values()])
  }

  async raiseHand(isRaised: boolean): Promise<void> {
    this.isHandRaised = isRaised
    await this.updatePresence()
  }

  async wantWords(): Promise<void> {
    this.wantsWords = true
    await this.updatePresence()
  }

  /**
   * The owner and `tellMuted` hear of a change even when the channel is down. Presence waits for a
   * joined channel, and `subscribe` calls this again once it is there, so nothing has to be
   * queued.
   */
  private async updatePresence(): Promise<void> {
    const { userId, displayName, userRole: role, callbacks, tellMuted } = this.config
    callbacks.onLocalChange()
    const isMuted = this.isMuted || !this.local.audio
    if (isMuted !== this.toldMuted) tellMuted(isMuted)
    this.toldMuted = isMuted
    if (this.broadcastChannel?.state !== 'joined') return
    // Without a forwarding unit there are no tracks for others to fetch, so the list is empty and
    // the user id stands in for the session.
    const sent = this.forwarded?.describe() ?? { sessionId: userId, tracks: [] }
    const { isHandRaised, wantsWords } = this
    await this.broadcastChannel.track({ userId, displayName, role, isMuted, isHandRaised, wantsWords, ...sent })
  }

  private readPresence(channel: RealtimeChannel): void {
    // Each key can hold several entries, of which the first is taken. Entries without a user id
    // and one's own are left out below.
    const all = Object.values(channel.presenceState()).flatMap(([first]) => (first as unknown as MeetingPresence) ?? [])
    const others = all.filter(({ userId }) => userId && userId !== this.config.userId)
    // Compares the old list with the new one, so it must come before the new presences are stored.
    for (const id of this.presences.keys()) if (!others.some(({ userId }) => userId === id)) this.cleanupPeer(id)
    for (const one of others) this.presences.set(one.userId, one)
    this.config.callbacks.onPeersChange([...this.presences.values()])
    void this.forwarded?.follow(others)
    this.reconcileRoster()
  }

  /** The meeting works without it: whatever the channel says, joining goes on. */
  subscribeBroadcastChannel(userId: string): Promise<void> {
    const channel = this.openChannel()
    return new Promise((resolve) => {
      const timer = setTimeout(() => {
        console.warn(`${tag} Broadcast channel subscription timed out, proceeding anyway`)
        resolve()
      }, longestWait)
      // Success and failure both end the wait. A later call of this function does no harm, since a
      // promise settles once.
      this.subscribe(channel, userId, 'Broadcast channel failed, continuing without signaling:', () => {
        clearTimeout(timer)
        resolve()
      })
    })
  }

  private openChannel(): RealtimeChannel {
    const channel = this.config.openChannel()
    // Listens before `subscribe` is called, so that the first sync is not missed. Making this
    // channel the current one also lets `subscribe` tell it from its predecessors.
    channel.on('presence', { event: 'sync' }, () => this.readPresence(channel))
    this.broadcastChannel = channel
    return channel
  }

  private subscribe(channel: RealtimeChannel, userId: string, words: string, tell?: () => void): void {
    channel.subscribe((status) => {
      if (status === 'SUBSCRIBED') {
        // A subscription that works gives the next outage its full number of retries.
        this.broadcastRetryCount = 0
        void this.updatePresence()
        tell?.()
      } else if ((status === 'CHANNEL_ERROR' || status === 'TIMED_OUT') && channel === this.broadcastChannel) {
        console.error(`${tag} ${words}`, status)
        this.scheduleBroadcastRetry(userId)
        tell?.()
      }
    })
  }

  /**
   * At most one retry waits at a time. The count grows before the delay is worked out, so the five
   * waits are 2, 4, 8, 16 and 30 seconds, the last cut down from 32.
   */
  scheduleBroadcastRetry(userId: string): void {
    if (this.broadcastRetryTimer || this.userId !== userId || this.broadcastRetryCount >= mostRetries) return
    this.broadcastRetryCount++
    this.broadcastRetryTimer = setTimeout(
      () => {
        this.broadcastRetryTimer = null
        if (this.userId !== userId) return
        // Closes the failed channel before a new one is opened, so that they do not pile up.
        if (this.broadcastChannel) this.config.closeChannel(this.broadcastChannel)
        this.subscribe(this.openChannel(), userId, 'Broadcast channel retry failed, still without signaling:')
      },
      Math.min(1000 * 2 ** this.broadcastRetryCount, 30_000),
    )
  }

  leave(): void {
    const { meeting } = this
    // Comes before everything else, so that nothing that ends below can report a connection change
    // or start a retry.
    this.userId = null
    if (this.reconnectGraceTimer) clearTimeout(this.reconnectGraceTimer)
    this._connectionState = 'disconnected'
    this.meeting = null
    // The listeners go before the meeting is left, so that its last events do not start
    // `reconcileRoster` or `cleanupPeer` halfway through.
    for (const part of [meeting?.self, meeting?.participants, meeting?.participants.joined, meeting?.meta])
      part?.removeAllListeners()
    // Not waited for: the devices and sounds below are freed at once, even if the service does not
    // answer.
    meeting?.leave().catch((error: unknown) => console.warn(`${tag} The meeting could not be left:`, error))
    this.remoteAudio.endAll()
    this.recordingMixer?.close()
    this.recordingMixer = null
    this.remoteAudioTracks.clear()
    this.detection.stopAll()
    // Includes the microphone that was waiting for the end of a mute, which no other list holds.
    // Its device would otherwise stay in use.
    for (const track of [...Object.values(this.local), this.nextMicrophone]) track?.stop()
    if (this.broadcastRetryTimer) clearTimeout(this.broadcastRetryTimer)
    this.broadcastRetryTimer = null
    this.broadcastRetryCount = 0
    if (this.broadcastChannel) this.config.closeChannel(this.broadcastChannel)
    this.broadcastChannel = null
    this.isMuted = false
  }
}
