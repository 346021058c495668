import {
  alignAnswerExtmapToOffer,
  isExtmapReassignmentError,
  normalizeExtmapIdsGlobally,
  stripExtmapKeepMid,
  stripSdpForCloudflare,
} from './sessionDescriptions'

export type MediaSession = { sessionId: string; iceServers: RTCIceServer[] }

type Description = { type: 'offer' | 'answer'; sdp: string }
type Track = { mid?: string; trackName?: string; errorCode?: string | number; errorDescription?: string }
export type UnitAnswer = {
  tracks?: Track[]
  sessionDescription?: Description
  requiresImmediateRenegotiation?: boolean
  staleSession?: boolean
  errorCode?: string | number
  errorDescription?: string
}

/** Brings a question to the forwarding unit, as the person whose seat it is. */
export type AskUnit = (question: object) => Promise<UnitAnswer>

type Pulls = { wanted: { trackName: string; sessionId: string }[]; done: Promise<Map<string, MediaStreamTrack>> }

const AUDIO_MAX_BITRATE = 48_000
const VIDEO_MAX_BITRATE = 900_000
const VIDEO_MAX_FRAMERATE = 30
const SCREEN_MAX_BITRATE = 2_500_000

const warn = (text: string, error: unknown) => console.warn(`[CloudflareMediaClient] ${text}`, error)

export class StaleSession extends Error {}

/**
 * One connection to the forwarding unit, and the session there. Whatever changes it runs one after another: the browser and the
 * unit must agree on one description before the next.
 */
export class SfuConnection {
  readonly pc: RTCPeerConnection
  readonly sessionId: string
  private readonly askUnit: AskUnit
  private queue: Promise<unknown> = Promise.resolve()
  private isOfferNormalized = false
  /** Kept after a track has ended, for the next one of the same name. */
  private readonly localTransceivers = new Map<string, RTCRtpTransceiver>()
  /** Names of the tracks that go out now. */
  private readonly localTrackNames = new Set<string>()
  private readonly pulledTracksByMid = new Map<string, string>()
  private nextPulls: Pulls | undefined

  constructor({ sessionId, iceServers }: MediaSession, askUnit: AskUnit) {
    this.sessionId = sessionId
    this.askUnit = askUnit
    this.pc = new RTCPeerConnection({ iceServers, bundlePolicy: 'max-bundle' })
  }

  private enqueueNegotiation<Result>(task: () => Promise<Result>): Promise<Result> {
    this.nextPulls = undefined
    const result = this.queue.then(task)
    this.queue = result.catch(() => undefined)
    return result
  }

  private async cfApiRequest(path: string, body: object): Promise<UnitAnswer> {
    const answer = await this.askUnit({ sessionId: this.sessionId, path, body })
    const { errorCode, errorDescription = '' } = answer
    if (answer.staleSession) throw new StaleSession('Cloudflare session expired (405)')
    if (errorCode === 413 || errorCode === 'payload_too_large')
      throw new Error('Meeting SDP payload too large (413) — try reducing participants or reconnecting')
    if (errorCode) throw new Error(`Cloudflare API error: ${errorCode} ${errorDescription}`)
    return answer
  }

  /** Sends a track. One that follows another of this name goes out in its place, which nobody else has to know. */
  pushTrackToCloudflare(track: MediaStreamTrack, trackName: string): Promise<void> {
    return this.enqueueNegotiation(async () => {
      const former = this.localTransceivers.get(trackName)
      const transceiver = former ?? this.pc.addTransceiver(track, { direction: 'sendonly' })
      this.localTransceivers.set(trackName, transceiver)
      if (former) await former.sender.replaceTrack(track)
      if (this.localTrackNames.has(trackName)) return
      await this.applySenderEncoding(transceiver.sender, trackName)
      const { sdp } = await this.createAndSetLocalOffer()
      const { sessionDescription } = await this.cfApiRequest('/tracks/new', {
        tracks: [{ location: 'local', trackName, mid: transceiver.mid }],
        sessionDescription: { type: 'offer', sdp: stripSdpForCloudflare(sdp) },
      })
      if (sessionDescription) await this.applyRemoteDescription(sessionDescription)
      this.localTrackNames.add(trackName)
    })
  }

  /** Fetches a track of somebody else. All that are asked for while another exchange runs come together. */
  async pullTrackFromCloudflare(trackName: string, sessionId: string): Promise<MediaStreamTrack> {
    const pulls = this.nextPulls ?? this.collectPulls()
    pulls.wanted.push({ trackName, sessionId })
    const track = (await pulls.done).get(trackName)
    if (!track) throw new Error(`Cloudflare track error: ${trackName} is not there`)
    return track
  }

  private collectPulls(): Pulls {
    const wanted: Pulls['wanted'] = []
    const done = this.enqueueNegotiation(() => {
      if (this.nextPulls === pulls) this.nextPulls = undefined
      return this.pullAll(wanted)
    })
    const pulls = { wanted, done }
    this.nextPulls = pulls
    return pulls
  }

  private async pullAll(wanted: Pulls['wanted']): Promise<Map<string, MediaStreamTrack>> {
    const answer = await this.cfApiRequest('/tracks/new', {
      tracks: wanted.map((track) => ({ location: 'remote', ...track })),
    })
    const given = (answer.tracks ?? []).flatMap(({ mid, trackName, errorCode }) =>
      mid && trackName && !errorCode ? { mid, trackName } : [],
    )
    for (const { mid, trackName } of given) this.pulledTracksByMid.set(mid, trackName)
    const placeOf = (mid: string) => this.pc.getTransceivers().find((transceiver) => transceiver.mid === mid)
    if (answer.requiresImmediateRenegotiation && answer.sessionDescription) {
      await this.applyRemoteDescription(answer.sessionDescription)
      for (const { mid } of given) {
        const place = placeOf(mid)
        // One that rested would go on resting.
        if (place) place.direction = 'recvonly'
      }
      await this.pc.setLocalDescription(await this.pc.createAnswer())
      await this.cfApiRequest('/renegotiate', { sessionDescription: this.localDescription() })
    }
    return new Map(
      given.flatMap(({ mid, trackName }) => {
        const track = placeOf(mid)?.receiver.track
        return track ? [[trackName, track]] : []
      }),
    )
  }

  /** Ends what this person sends. Queued: a late end must not empty the next picture. */
  closeTrackOnCloudflare(trackName: string): Promise<void> {
    return this.enqueueNegotiation(async () => {
      this.localTrackNames.delete(trackName)
      await this.localTransceivers.get(trackName)?.sender.replaceTrack(null)
      await this.cfApiRequest('/tracks/close', { tracks: [{ trackName }], force: true })
    }).catch((error: unknown) => warn('closeTrack failed (may already be closed):', error))
  }

  /**
   * Gives back the place of a track that nobody watches here, or the description grows with everybody who comes and goes. The
   * place rests, and the unit uses it again for the next one.
   */
  closeRemoteTrack(trackName: string): Promise<void> {
    return this.enqueueNegotiation(async () => {
      const [mid] = [...this.pulledTracksByMid].find(([, name]) => name === trackName) ?? []
      if (!mid) return
      this.pulledTracksByMid.delete(mid)
      const place = this.pc.getTransceivers().find((transceiver) => transceiver.mid === mid)
      if (place) place.direction = 'inactive'
      const { sdp } = await this.createAndSetLocalOffer()
      const { sessionDescription } = await this.cfApiRequest('/tracks/close', {
        tracks: [{ mid }],
        sessionDescription: { type: 'offer', sdp: stripSdpForCloudflare(sdp) },
        force: false,
      })
      if (sessionDescription) await this.applyRemoteDescription(sessionDescription)
    }).catch((error: unknown) => warn('closeRemoteTrack failed (slot still reclaimed client-side):', error))
  }

  /** Looks for another way over the same session. Answers whether the connection stands again within three seconds. */
  async attemptIceRestart(): Promise<boolean> {
    this.enqueueNegotiation(async () => {
      const { sdp } = await this.createAndSetLocalOffer({ iceRestart: true })
      const { sessionDescription } = await this.cfApiRequest('/renegotiate', {
        sessionDescription: { type: 'offer', sdp: stripSdpForCloudflare(sdp) },
      })
      if (sessionDescription) await this.applyRemoteDescription(sessionDescription)
    }).catch(() => undefined)
    return this.becomesConnected(3000)
  }

  /** Throws where the way is closed. Whoever sends and hears nothing has no connection, and needs none. */
  async whenConnected(): Promise<void> {
    if (this.pc.connectionState !== 'new' && !(await this.becomesConnected(8000)))
      throw new Error('No way to the meeting')
  }

  private becomesConnected(longest: number): Promise<boolean> {
    const { pc } = this
    if (pc.connectionState === 'connected') return Promise.resolve(true)
    return new Promise((resolve) => {
      const end = (isConnected: boolean) => {
        clearTimeout(timer)
        pc.removeEventListener('connectionstatechange', look)
        resolve(isConnected)
      }
      const look = () => pc.connectionState === 'connected' && end(true)
      const timer = setTimeout(() => end(false), longest)
      pc.addEventListener('connectionstatechange', look)
    })
  }

  close(): void {
    this.pc.close()
  }

  private localDescription(): Description {
    const { type, sdp } = this.pc.localDescription!
    return { type: type === 'offer' ? 'offer' : 'answer', sdp }
  }

  private async createAndSetLocalOffer(options?: RTCOfferOptions): Promise<Description> {
    // An exchange that broke off halfway must not hold up all that follow.
    if (this.pc.signalingState !== 'stable') await this.pc.setLocalDescription({ type: 'rollback' })
    const offer = await this.pc.createOffer(options)
    try {
      await this.pc.setLocalDescription({ type: 'offer', sdp: normalizeExtmapIdsGlobally(offer.sdp ?? '') })
      this.isOfferNormalized = true
    } catch (error) {
      warn('normalized local offer rejected, falling back to original:', error)
      await this.pc.setLocalDescription(offer)
      this.isOfferNormalized = false
    }
    return this.localDescription()
  }

  private async applyRemoteDescription({ type, sdp }: Description): Promise<void> {
    const own = this.pc.localDescription?.sdp
    const candidates =
      type === 'offer'
        ? [normalizeExtmapIdsGlobally(sdp), stripExtmapKeepMid(sdp)]
        : [...(own && this.isOfferNormalized ? [alignAnswerExtmapToOffer(own, sdp)] : []), stripExtmapKeepMid(sdp)]
    let last: unknown
    for (const candidate of new Set(candidates)) {
      try {
        return await this.pc.setRemoteDescription({ type, sdp: candidate })
      } catch (error) {
        if (!isExtmapReassignmentError(error)) throw error
        last = error
      }
    }
    console.error('[CloudflareMediaClient] setRemoteDescription failed for every candidate description:', last)
    throw new Error('Meeting media negotiation failed — please retry')
  }

  private async applySenderEncoding(sender: RTCRtpSender, trackName: string): Promise<void> {
    const parameters = sender.getParameters()
    if (parameters.encodings.length === 0) parameters.encodings = [{}]
    const [encoding] = parameters.encodings
    if (!encoding) return
    if (trackName.endsWith(':audio'))
      Object.assign(encoding, { maxBitrate: AUDIO_MAX_BITRATE, networkPriority: 'high', priority: 'high' })
    else if (trackName.endsWith(':screen')) {
      encoding.maxBitrate = SCREEN_MAX_BITRATE
      Object.assign(parameters, { degradationPreference: 'maintain-resolution' })
    } else {
      Object.assign(encoding, { maxBitrate: VIDEO_MAX_BITRATE, maxFramerate: VIDEO_MAX_FRAMERATE })
      Object.assign(parameters, { degradationPreference: 'balanced' })
    }
    await sender.setParameters(parameters).catch(() => undefined)
  }
}
