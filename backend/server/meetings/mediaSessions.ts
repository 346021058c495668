import { networkInterfaces } from 'node:os'
import {
  PictureLossIndication,
  RtcpPayloadSpecificFeedback,
  RTCPeerConnection,
  type RTCRtpTransceiver,
  useAbsSendTime as absoluteTime,
  useOPUS as opus,
  useSdesMid as mediaId,
  useTransportWideCC as transportNumber,
  useTWCC as transportFeedback,
  useVP8 as vp8,
} from 'werift'
import { type MediaAnswer, type MediaCall, type MediaTrack, missingTrack, type SessionDescription } from './mediaAnswer'

/** One track on its way out. Its place in the description stays when it ends, for the next one. */
export type Place = { out: RTCRtpTransceiver; source?: RTCRtpTransceiver; end: () => void }

export type Session = {
  connection: RTCPeerConnection
  /** What its person sends, by name. */
  published: Map<string, RTCRtpTransceiver>
  places: Place[]
}

export const sessions = new Map<string, Session>()

const ownAddresses = () => [
  '127.0.0.1',
  ...Object.values(networkInterfaces()).flatMap((entries) =>
    (entries ?? []).filter(({ family, internal }) => family === 'IPv4' && !internal).map(({ address }) => address),
  ),
]

export function openSession(): string {
  const connection = new RTCPeerConnection({
    iceServers: [],
    iceAdditionalHostAddresses: ownAddresses(),
    iceUseIpv6: false,
    bundlePolicy: 'max-bundle',
    codecs: {
      audio: [opus({ rtcpFeedback: [transportFeedback()] })],
      video: [
        vp8({
          rtcpFeedback: [
            { type: 'nack' },
            { type: 'nack', parameter: 'pli' },
            { type: 'ccm', parameter: 'fir' },
            transportFeedback(),
          ],
        }),
      ],
    },
    headerExtensions: {
      audio: [mediaId(), transportNumber()],
      video: [mediaId(), absoluteTime(), transportNumber()],
    },
  })
  const id = crypto.randomUUID()
  const session: Session = { connection, published: new Map(), places: [] }
  sessions.set(id, session)
  // Who comes back within a minute goes on with the same session.
  let timer: NodeJS.Timeout | undefined
  connection.connectionStateChange.subscribe((state) => {
    clearTimeout(timer)
    if (state === 'closed') closeSession(id)
    // Pictures that were asked for before had no way to go.
    else if (state === 'connected') session.places.forEach(({ source }) => askForPicture(source))
    else timer = setTimeout(() => closeSession(id), 60_000)
  })
  return id
}

export function closeSession(id: string): void {
  const session = sessions.get(id)
  if (!session) return
  sessions.delete(id)
  for (const { end } of session.places) end()
  void session.connection.close()
}

const askedAt = new WeakMap<RTCRtpTransceiver, number>()

/** Whoever begins to watch sees nothing before the next whole picture. It is large: one serves all who ask at once. */
function askForPicture(source: RTCRtpTransceiver | undefined): void {
  const ssrc = source?.receiver.track?.ssrc
  if (source?.kind !== 'video' || ssrc === undefined || Date.now() - (askedAt.get(source) ?? 0) < 200) return
  askedAt.set(source, Date.now())
  void source.receiver.sendRtcpPLI(ssrc)
}

export function follow(place: Place, source: RTCRtpTransceiver): void {
  const { sender } = place.out
  let isFirst = true
  const { unSubscribe } = source.receiver.track.onReceiveRtp.subscribe((packet) => {
    // The sender writes into what it sends, and each has its own numbers for the same packet.
    const own = packet.clone()
    own.header.extensions = []
    // Its packets go on counting where those of the former track ended, or the encryption of the browser takes them for old ones.
    const { sequenceNumber, timestamp } = own.header
    if (isFirst) sender.replaceRTP({ sequenceNumber: (sequenceNumber + 0xffff) % 0x10000, timestamp })
    isFirst = false
    void sender.sendRtp(own)
  })
  place.source = source
  place.end = () => {
    unSubscribe()
    place.source = undefined
  }
}

/** The library calls a place that rests refused, and the browser would give it up for good. */
const written = ({ connection }: Session, type: SessionDescription['type']): SessionDescription => ({
  type,
  sdp: connection.localDescription!.sdp.replace(/^(m=(?:audio|video)) 0 /gm, '$1 9 '),
})

/** Whoever lost a picture gets a whole one. The library hands this on to the wrong one where the watcher sends pictures, too. */
export function listenForLosses(place: Place): void {
  place.out.dtlsTransport.onRtcp.subscribe((packet) => {
    const lost = packet instanceof RtcpPayloadSpecificFeedback && packet.feedback
    if (lost instanceof PictureLossIndication && lost.mediaSsrc === place.out.sender.ssrc) askForPicture(place.source)
  })
}

export async function answerTo(session: Session, offer?: SessionDescription): Promise<SessionDescription> {
  const { connection } = session
  if (offer) await connection.setRemoteDescription(offer)
  await connection.setLocalDescription(await connection.createAnswer())
  return written(session, 'answer')
}

async function publish(session: Session, tracks: MediaTrack[], offer: SessionDescription): Promise<MediaAnswer> {
  const sessionDescription = await answerTo(session, offer)
  for (const { trackName, mid } of tracks) {
    const transceiver = session.connection.getTransceivers().find((one) => one.mid === mid)
    if (trackName && transceiver) session.published.set(trackName, transceiver)
  }
  return { tracks, sessionDescription }
}

async function pull(session: Session, tracks: MediaTrack[]): Promise<MediaAnswer> {
  const { connection, places } = session
  const found = tracks.map((track) => {
    const source = sessions.get(track.sessionId ?? '')?.published.get(track.trackName ?? '')
    if (!source?.receiver.track) return { track }
    let place = places.find((one) => !one.source && one.out.kind === source.kind)
    if (!place) {
      const out = connection.addTransceiver(source.kind, { direction: 'sendonly' })
      const made: Place = { out, end: () => undefined }
      listenForLosses(made)
      places.push((place = made))
    }
    place.out.setDirection('sendonly')
    follow(place, source)
    return { track, place }
  })
  if (!found.some(({ place }) => place)) return { tracks: tracks.map((track) => ({ ...track, ...missingTrack })) }
  await connection.setLocalDescription(await connection.createOffer())
  return {
    tracks: found.map(({ track, place }) => ({ ...track, ...(place ? { mid: place.out.mid ?? '' } : missingTrack) })),
    requiresImmediateRenegotiation: true,
    sessionDescription: written(session, 'offer'),
  }
}

async function renegotiate(session: Session, description: SessionDescription): Promise<MediaAnswer> {
  if (description.type === 'offer') return { sessionDescription: await answerTo(session, description) }
  await session.connection.setRemoteDescription(description)
  session.places.forEach(({ source }) => askForPicture(source))
  return {}
}

async function endTracks(
  session: Session,
  { tracks = [], sessionDescription }: MediaCall['body'],
): Promise<MediaAnswer> {
  for (const { trackName, mid } of tracks) {
    if (trackName) session.published.delete(trackName)
    const place = mid && session.places.find(({ out }) => out.mid === mid)
    if (!place) continue
    place.end()
    place.out.setDirection('inactive')
  }
  return { tracks, ...(sessionDescription && { sessionDescription: await answerTo(session, sessionDescription) }) }
}

export async function answerMediaCall({ sessionId, path, body }: MediaCall): Promise<MediaAnswer> {
  const session = sessions.get(sessionId)
  if (!session) return { staleSession: true }
  const { tracks = [], sessionDescription } = body
  if (path === '/tracks/close') return endTracks(session, body)
  if (path === '/renegotiate') return sessionDescription ? renegotiate(session, sessionDescription) : {}
  return sessionDescription ? publish(session, tracks, sessionDescription) : pull(session, tracks)
}
