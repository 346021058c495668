import { RemoteAudio } from '~/modules/meetings/services/media/RemoteAudio'
import { type AskUnit, type MediaSession, SfuConnection } from '~/modules/meetings/services/media/SfuConnection'

export type PhoneSeat = MediaSession & { seatId: string; token: string }
/** Who is at the other end. */
export type OtherEnd = { seatId: string; sessionId: string }

const tries = 20
const betweenTries = 400
const soundOf = (seatId: string) => `${seatId}:audio`

/** The sound of one telephone call between two browsers. */
export class PhoneLine {
  private readonly seat: PhoneSeat
  private readonly microphone: MediaStreamTrack
  private readonly connection: SfuConnection
  private readonly speaker = new RemoteAudio()
  private heard: string | undefined
  private isClosed = false
  private voice: MediaStreamTrack | undefined
  private recorder: { context: AudioContext; out: MediaStreamAudioDestinationNode } | undefined

  constructor(seat: PhoneSeat, microphone: MediaStreamTrack, askUnit: AskUnit) {
    this.seat = seat
    this.microphone = microphone
    this.connection = new SfuConnection(seat, askUnit)
  }

  /** Sends what is said here. */
  open = (): Promise<void> => this.connection.pushTrackToCloudflare(this.microphone, soundOf(this.seat.seatId))

  /** Plays what the other end says, as soon as it sends anything. */
  async hear({ seatId, sessionId }: OtherEnd): Promise<void> {
    // Whoever has reloaded their page sends anew from the same seat.
    if (this.heard === sessionId) return
    this.heard = sessionId
    for (let attempt = 0; attempt < tries && !this.isClosed && this.heard === sessionId; attempt++) {
      const track = await this.connection.pullTrackFromCloudflare(soundOf(seatId), sessionId).catch(() => undefined)
      if (track && !this.isClosed) {
        this.voice = track
        this.speaker.play(seatId, track)
        this.mix(track)
        return
      }
      await new Promise((resolve) => setTimeout(resolve, betweenTries))
    }
    // Asked again with the next sign of life.
    if (this.heard === sessionId) this.heard = undefined
  }

  mute(isMuted: boolean): void {
    this.microphone.enabled = !isMuted
  }

  /** Both voices in one stream, for a recording. */
  mixed(): MediaStream {
    const context = new AudioContext()
    this.recorder = { context, out: context.createMediaStreamDestination() }
    this.mix(this.microphone)
    if (this.voice) this.mix(this.voice)
    return this.recorder.out.stream
  }

  private mix(track: MediaStreamTrack): void {
    const { context, out } = this.recorder ?? {}
    if (context && out) context.createMediaStreamSource(new MediaStream([track])).connect(out)
  }

  close(): void {
    this.isClosed = true
    this.microphone.stop()
    this.speaker.endAll()
    this.connection.close()
    void this.recorder?.context.close().catch(() => undefined)
  }
}
