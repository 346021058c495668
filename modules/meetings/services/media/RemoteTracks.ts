import { type Candidate, chooseVictim, chooseVoice } from './chooseTracks'
import { kindOf, peerIdOf, type PublishedTrack, type RemovedTrack, type TrackKind } from './signalling'

export type RemoteTrack = { trackName: string; sessionId: string; peerId: string; displayName: string }

type Line = {
  pull: (track: RemoteTrack) => Promise<MediaStreamTrack>
  close: (trackName: string) => void
}

type Listener = {
  /** A track arrived, or with undefined ended. */
  onTrack: (peerId: string, kind: TrackKind, track: MediaStreamTrack | undefined) => void
  onPeerLeft: (peerId: string) => void
}

type Slots = { readonly active: Set<string>; readonly deferred: RemoteTrack[]; readonly most: number }

const untilNextTry = [0, 300, 1000, 3000]
const failedPullCooldown = 10_000
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/**
 * Which tracks of others come here. No browser bears every camera of a large meeting: only so many have a place, the others wait
 * until one is free, or until they are looked at or heard.
 */
export class RemoteTracks {
  readonly peerSessions = new Map<string, { sessionId: string; displayName: string }>()
  readonly peerTracks = new Map<string, Set<string>>()
  readonly mutedStates = new Map<string, boolean>()
  readonly speakingPeers = new Set<string>()
  readonly lastSpokeAt = new Map<string, number>()
  private readonly remoteTrackSeq = new Map<string, number>()
  private readonly inFlightPulls = new Map<string, RemoteTrack>()
  private readonly remoteTracksByName = new Map<string, MediaStreamTrack>()
  private readonly pulledAt = new Map<string, number>()
  /** Names of the tracks that the listener has. */
  private readonly given = new Set<string>()
  private readonly slots: Record<'audio' | 'video', Slots>
  private visibleVideoPeers: ReadonlySet<string> | null = null
  private line: Line | undefined

  private readonly selfId: string
  private readonly listener: Listener

  constructor(selfId: string, most: { cameras: number; voices: number }, listener: Listener) {
    this.selfId = selfId
    this.listener = listener
    this.slots = {
      audio: { active: new Set(), deferred: [], most: most.voices },
      video: { active: new Set(), deferred: [], most: most.cameras },
    }
  }

  /** Everything comes anew by this connection. Until then the last pictures stay. */
  useLine(line: Line): void {
    this.line = line
    this.inFlightPulls.clear()
    this.remoteTracksByName.clear()
    for (const slots of Object.values(this.slots)) {
      slots.active.clear()
      slots.deferred.length = 0
    }
    for (const [peerId, names] of this.peerTracks) for (const name of names) this.admit(peerId, name)
    for (const name of this.given) if (!this.inFlightPulls.has(name)) this.takeBack(name)
  }

  end(): void {
    this.line = undefined
    for (const peerId of this.peerSessions.keys()) this.cleanupPeer(peerId)
  }

  handleTrackPublished({ userId, displayName = 'Guest', sessionId, trackName, seq }: PublishedTrack): void {
    if (userId === this.selfId || peerIdOf(trackName) !== userId) return
    if (seq !== undefined) {
      if (seq < (this.remoteTrackSeq.get(trackName) ?? 0)) return
      this.remoteTrackSeq.set(trackName, seq)
    }
    this.meet(userId, sessionId, displayName)
    const names = this.peerTracks.get(userId)
    if (names?.has(trackName)) return
    names?.add(trackName)
    this.admit(userId, trackName)
  }

  /** Whoever lost the line comes back by another session, where all their tracks are new. */
  meet(peerId: string, sessionId: string, displayName: string): void {
    const former = this.peerSessions.get(peerId)
    this.peerSessions.set(peerId, { sessionId, displayName })
    if (former?.sessionId === sessionId) return
    for (const name of this.peerTracks.get(peerId) ?? []) this.forget(name)
    this.peerTracks.set(peerId, new Set())
  }

  handleTrackRemoved({ userId, trackName, seq }: RemovedTrack): void {
    if (userId === this.selfId || peerIdOf(trackName) !== userId) return
    if (seq !== undefined && seq < (this.remoteTrackSeq.get(trackName) ?? 0)) return
    if (this.peerTracks.get(userId)?.delete(trackName)) this.forget(trackName)
  }

  /** Whoever speaks is heard, also where all places are taken. */
  handleSpeakingChanged(peerId: string, isSpeaking: boolean): void {
    if (isSpeaking) this.speakingPeers.add(peerId)
    else this.speakingPeers.delete(peerId)
    this.lastSpokeAt.set(peerId, Date.now())
    const { active, deferred, most } = this.slots.audio
    const index = deferred.findIndex((track) => track.peerId === peerId)
    if (!isSpeaking || index < 0) return
    if (active.size >= most) {
      const victim = chooseVictim(this.collectCandidates(active), Date.now(), 0)
      if (!victim) return
      this.evict('audio', victim)
    }
    this.promoteAt('audio', index)
  }

  cleanupPeer(peerId: string): void {
    if (!this.peerSessions.has(peerId)) return
    const names = this.peerTracks.get(peerId) ?? []
    this.peerTracks.delete(peerId)
    for (const name of names) this.forget(name)
    for (const known of [this.peerSessions, this.mutedStates, this.lastSpokeAt, this.speakingPeers])
      known.delete(peerId)
    this.listener.onPeerLeft(peerId)
  }

  /** The people whose tiles are on the screen; null where nothing says so. */
  setVisibleVideoPeers(peerIds: readonly string[] | null): void {
    this.visibleVideoPeers = peerIds && new Set(peerIds)
    for (const peerId of peerIds ?? []) {
      const isVisible = (id: string) => this.visibleVideoPeers?.has(id) ?? false
      if (!this.makeRoomFor(peerId, isVisible, 0)) return
    }
  }

  /** Somebody's picture is wanted now. */
  ensureVideoPulledForPeer(peerId: string): void {
    this.makeRoomFor(peerId, (id) => id === peerId)
  }

  /** Answers false where everybody in a place has to stay. */
  private makeRoomFor(peerId: string, stays: (peerId: string) => boolean, spared?: number): boolean {
    const { active, deferred, most } = this.slots.video
    const isWaiting = (track: RemoteTrack) => track.peerId === peerId
    if (!deferred.some(isWaiting)) return true
    if (active.size >= most) {
      const victim = chooseVictim(this.collectCandidates(active, stays), Date.now(), spared)
      if (!victim) return false
      this.evict('video', victim)
    }
    this.promoteAt('video', deferred.findIndex(isWaiting))
    return true
  }

  private collectCandidates(active: Set<string>, stays: (peerId: string) => boolean = () => false): Candidate[] {
    return [...active]
      .filter((name) => !this.inFlightPulls.has(name) && !stays(peerIdOf(name)))
      .map((trackName) => {
        const peerId = peerIdOf(trackName)
        return {
          trackName,
          peerId,
          isSpeaking: this.speakingPeers.has(peerId),
          isMuted: this.mutedStates.get(peerId) ?? false,
          lastSpokeAt: this.lastSpokeAt.get(peerId) ?? 0,
          pulledAt: this.pulledAt.get(trackName) ?? 0,
        }
      })
  }

  private evict(kind: 'audio' | 'video', { trackName, peerId }: Candidate): void {
    this.release(trackName)
    const track = this.trackOf(peerId, trackName)
    if (track) this.slots[kind].deferred.push(track)
  }

  private trackOf(peerId: string, trackName: string): RemoteTrack | undefined {
    const session = this.peerSessions.get(peerId)
    return session && this.peerTracks.get(peerId)?.has(trackName) ? { trackName, peerId, ...session } : undefined
  }

  private admit(peerId: string, trackName: string): void {
    const track = this.trackOf(peerId, trackName)
    const kind = kindOf(trackName)
    if (!track || !this.line) return
    if (kind === 'screen') return void this.pull(track)
    const { active, deferred, most } = this.slots[kind]
    deferred.push(track)
    if (active.size < most) this.promoteNext(kind)
    else if (kind === 'video' && this.visibleVideoPeers?.has(peerId))
      this.setVisibleVideoPeers([...this.visibleVideoPeers])
  }

  private promoteNext(kind: 'audio' | 'video'): void {
    const { active, deferred, most } = this.slots[kind]
    if (deferred.length === 0 || active.size >= most || !this.line) return
    const inView = deferred.findIndex(({ peerId }) => this.visibleVideoPeers?.has(peerId))
    const index = kind === 'audio' ? chooseVoice(deferred, this.lastSpokeAt, this.mutedStates) : Math.max(inView, 0)
    if (index !== undefined) this.promoteAt(kind, index)
  }

  private promoteAt(kind: 'audio' | 'video', index: number): void {
    const { active, deferred } = this.slots[kind]
    const [track] = deferred.splice(index, 1)
    if (!track) return
    active.add(track.trackName)
    void this.pull(track)
  }

  /** Tries a few times: news of a track may be faster than the track. */
  private async pull(track: RemoteTrack): Promise<void> {
    const { trackName, peerId } = track
    const { line } = this
    const kind = kindOf(trackName)
    this.inFlightPulls.set(trackName, track)
    const isWanted = () => line === this.line && this.inFlightPulls.get(trackName) === track
    for (const time of untilNextTry) {
      if (time) await wait(time)
      if (!line || !isWanted()) return
      try {
        const received = await line.pull(track)
        if (!isWanted()) return
        this.inFlightPulls.delete(trackName)
        this.remoteTracksByName.set(trackName, received)
        this.pulledAt.set(trackName, Date.now())
        this.given.add(trackName)
        return this.listener.onTrack(peerId, kind, received)
      } catch (error) {
        console.warn('[CloudflareMediaClient] A track did not come:', error)
      }
    }
    if (!isWanted()) return
    this.release(trackName)
    setTimeout(
      () => this.trackOf(peerId, trackName) && !this.isKnown(trackName) && this.admit(peerId, trackName),
      failedPullCooldown,
    )
  }

  private isKnown(trackName: string): boolean {
    const isWaiting = Object.values(this.slots).some(({ deferred }) =>
      deferred.some((one) => one.trackName === trackName),
    )
    return isWaiting || this.inFlightPulls.has(trackName) || this.remoteTracksByName.has(trackName)
  }

  /** Gives the place of a track back. */
  private release(trackName: string): void {
    const isHere = this.remoteTracksByName.delete(trackName)
    if (this.inFlightPulls.delete(trackName) || isHere) this.line?.close(trackName)
    for (const slots of Object.values(this.slots)) {
      slots.active.delete(trackName)
      const index = slots.deferred.findIndex((one) => one.trackName === trackName)
      if (index >= 0) slots.deferred.splice(index, 1)
    }
    this.takeBack(trackName)
  }

  private takeBack(trackName: string): void {
    if (this.given.delete(trackName)) this.listener.onTrack(peerIdOf(trackName), kindOf(trackName), undefined)
  }

  private forget(trackName: string): void {
    this.release(trackName)
    const kind = kindOf(trackName)
    if (kind !== 'screen') this.promoteNext(kind)
  }
}
