/** Without a click the browser may refuse to play; the first one on the page begins it. */
const start = (element: HTMLAudioElement): void =>
  void element.play().catch(() => document.addEventListener('click', () => void element.play(), { once: true }))

/** Plays what others say: one hidden element for each of them. */
export class RemoteAudio {
  private readonly audioElements = new Map<string, HTMLAudioElement>()
  private selectedSpeakerId = 'default'
  private remoteAudioMuted = false

  play(peerId: string, track: MediaStreamTrack): void {
    const playing = this.audioElements.get(peerId)
    if (playing?.srcObject instanceof MediaStream) {
      if (!playing.srcObject.getTracks().includes(track)) playing.srcObject = new MediaStream([track])
      return start(playing)
    }
    const element = document.createElement('audio')
    element.autoplay = true
    element.hidden = true
    element.muted = this.remoteAudioMuted
    element.setAttribute('data-zorvex-meeting-audio', peerId)
    element.srcObject = new MediaStream([track])
    this.audioElements.set(peerId, element)
    document.body.append(element)
    void this.routeToSpeaker(element)
    start(element)
  }

  end(peerId: string): void {
    const element = this.audioElements.get(peerId)
    if (!element) return
    element.pause()
    element.srcObject = null
    element.remove()
    this.audioElements.delete(peerId)
  }

  endAll(): void {
    for (const peerId of this.audioElements.keys()) this.end(peerId)
  }

  mute(isMuted: boolean): void {
    this.remoteAudioMuted = isMuted
    for (const element of this.audioElements.values()) element.muted = isMuted
  }

  switchSpeakerDevice(deviceId: string): void {
    this.selectedSpeakerId = deviceId
    for (const element of this.audioElements.values()) void this.routeToSpeaker(element)
  }

  private async routeToSpeaker(element: HTMLAudioElement): Promise<void> {
    const id = this.selectedSpeakerId === 'default' ? '' : this.selectedSpeakerId
    if ('setSinkId' in element) await element.setSinkId(id).catch(() => undefined)
  }
}
