import { createSameRoomDetector, measureEnergy, nextSpeaking, silent, type SpeakingRecord } from './speaking'

type Listener = {
  onSpeakingChange: (peerId: string, isSpeaking: boolean) => void
  onSameRoomDetected: (peerId: string) => void
  onSameRoomCleared: (peerId: string) => void
  /** The own voice, for those who do not hear it yet. */
  broadcast: (isSpeaking: boolean) => void
}

/** The more people there are, the seldomer each tells that they begin or end to speak. */
export const speakingSpacing = (peers: number): number => Math.min(2000, 250 + 50 * peers)

/** Who speaks, by how loud each track is. */
export class SpeakerDetection {
  isMuted = false
  peers = 0
  private readonly latestPeerEnergy = new Map<string, number>()
  private readonly speakingStates = new Map<string, SpeakingRecord>()
  private readonly cleanups = new Map<string, () => void>()
  private readonly sameRoomDetector: ReturnType<typeof createSameRoomDetector>
  private lastSpeakingBroadcast = 0
  private pendingSpeakingBroadcast: ReturnType<typeof setTimeout> | undefined

  private readonly selfId: string
  private readonly listener: Listener

  constructor(selfId: string, listener: Listener) {
    this.selfId = selfId
    this.listener = listener
    this.sameRoomDetector = createSameRoomDetector(selfId, listener)
  }

  createSpeakerDetector(track: MediaStreamTrack, peerId: string): void {
    this.stop(peerId)
    const isOwn = peerId === this.selfId
    const end = measureEnergy(track, (energy) => {
      if (isOwn && this.isMuted) return this.decide(peerId, silent)
      this.latestPeerEnergy.set(peerId, energy)
      if (isOwn) this.sameRoomDetector.feed(this.latestPeerEnergy)
      const before = this.speakingStates.get(peerId) ?? silent
      this.decide(peerId, nextSpeaking(before, { avgEnergy: energy, now: Date.now() }))
    })
    this.cleanups.set(peerId, end)
  }

  private decide(peerId: string, next: SpeakingRecord): void {
    const before = this.speakingStates.get(peerId) ?? silent
    this.speakingStates.set(peerId, next)
    if (next.speaking === before.speaking) return
    this.listener.onSpeakingChange(peerId, next.speaking)
    if (peerId === this.selfId) this.throttledSpeakingBroadcast(next.speaking)
  }

  stop(peerId: string): void {
    const end = this.cleanups.get(peerId)
    if (!end) return
    end()
    this.cleanups.delete(peerId)
    this.decide(peerId, silent)
    this.speakingStates.delete(peerId)
    this.latestPeerEnergy.delete(peerId)
    if (peerId !== this.selfId) this.sameRoomDetector.removePeer(peerId)
  }

  stopAll(): void {
    for (const peerId of this.cleanups.keys()) this.stop(peerId)
    clearTimeout(this.pendingSpeakingBroadcast)
  }

  /** After many changes in a row only the last one is told. */
  throttledSpeakingBroadcast(isSpeaking: boolean): void {
    clearTimeout(this.pendingSpeakingBroadcast)
    const tell = () => {
      this.lastSpeakingBroadcast = Date.now()
      this.listener.broadcast(isSpeaking)
    }
    const rest = this.lastSpeakingBroadcast + speakingSpacing(this.peers) - Date.now()
    if (rest <= 0) tell()
    else this.pendingSpeakingBroadcast = setTimeout(tell, rest)
  }
}
