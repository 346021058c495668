import { networkInterfaces } from 'node:os'
import {
  type MediaStreamTrack,
  RTCPeerConnection,
  type RTCRtpTransceiver,
  useAbsSendTime as absoluteTime,
  useOPUS as opus,
  useSdesMid as mediaId,
  useTransportWideCC as transportNumber,
  useTWCC as transportFeedback,
  useVP8 as vp8,
} from 'werift'
import type { MediaAnswer, MediaCall, MediaTrack, SessionDescription } from './mediaAnswer'

/**
 * Forwards sound and pictures between the people of a meeting, each of whom has one connection to here. It runs in a process of
 * its own: packets neither wait for the server nor hold it up.
 */
type Session = {
  connection: RTCPeerConnection
  /** What its person sends, by name. */
  published: Map<string, RTCRtpTransceiver>
  /** What it gets, by the place in its description. */
  pulled: Map<string, { track: MediaStreamTrack; askForPicture: () => void }>
}

const sessions = new Map<string, Session>()

const ownAddresses = () => [
  '127.0.0.1',
  ...Object.values(networkInterfaces()).flatMap((entries) =>
    (entries ?? []).filter(({ family, internal }) => family === 'IPv4' && !internal).map(({ address }) => address),
  ),
]

function open(): string {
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
  sessions.set(id, { connection, published: new Map(), pulled: new Map() })
  // Who comes back within a minute goes on with the same session.
  let timer: NodeJS.Timeout | undefined
  connection.connectionStateChange.subscribe((state) => {
    clearTimeout(timer)
    if (state === 'closed') sessions.delete(id)
    else if (state !== 'connected') timer = setTimeout(() => close(id), 60_000)
  })
  return id
}

function close(id: string): void {
  const session = sessions.get(id)
  sessions.delete(id)
  void session?.connection.close()
}

async function answerTo({ connection }: Session, offer: SessionDescription): Promise<SessionDescription> {
  await connection.setRemoteDescription(offer)
  await connection.setLocalDescription(await connection.createAnswer())
  return { type: 'answer', sdp: connection.localDescription!.sdp }
}

async function publish(session: Session, tracks: MediaTrack[], offer: SessionDescription): Promise<MediaAnswer> {
  const sessionDescription = await answerTo(session, offer)
  for (const { trackName, mid } of tracks) {
    const transceiver = session.connection.getTransceivers().find((one) => one.mid === mid)
    if (trackName && transceiver) session.published.set(trackName, transceiver)
  }
  return { tracks, sessionDescription }
}

async function pull(session: Session, { trackName = '', sessionId = '' }: MediaTrack): Promise<MediaAnswer> {
  const source = sessions.get(sessionId)?.published.get(trackName)
  const track = source?.receiver.track
  if (!source || !track)
    return { tracks: [{ trackName, errorCode: 'not_found_track_error', errorDescription: 'The track is not there' }] }
  const { connection, pulled } = session
  const transceiver = connection.addTransceiver(track, { direction: 'sendonly' })
  const askForPicture = () => {
    if (source.kind === 'video' && track.ssrc !== undefined) void source.receiver.sendRtcpPLI(track.ssrc)
  }
  transceiver.sender.onPictureLossIndication.subscribe(askForPicture)
  await connection.setLocalDescription(await connection.createOffer())
  const mid = transceiver.mid ?? ''
  pulled.set(mid, { track, askForPicture })
  return {
    tracks: [{ trackName, sessionId, mid }],
    requiresImmediateRenegotiation: true,
    sessionDescription: { type: 'offer', sdp: connection.localDescription!.sdp },
  }
}

async function renegotiate(session: Session, description: SessionDescription): Promise<MediaAnswer> {
  if (description.type === 'offer') return { sessionDescription: await answerTo(session, description) }
  await session.connection.setRemoteDescription(description)
  // Whoever begins to watch sees nothing before the next whole picture. The first request may come before the way is open.
  for (const wait of [0, 300, 1000])
    setTimeout(() => session.pulled.forEach(({ askForPicture }) => askForPicture()), wait)
  return {}
}

async function endTracks(
  session: Session,
  { tracks = [], sessionDescription }: MediaCall['body'],
): Promise<MediaAnswer> {
  for (const { trackName, mid } of tracks) {
    if (trackName) session.published.delete(trackName)
    if (!mid || !session.pulled.delete(mid)) continue
    const sender = session.connection.getTransceivers().find((one) => one.mid === mid)?.sender
    await sender?.replaceTrack(null)
  }
  return { tracks, ...(sessionDescription && { sessionDescription: await answerTo(session, sessionDescription) }) }
}

async function answer({ sessionId, path, body }: MediaCall): Promise<MediaAnswer> {
  const session = sessions.get(sessionId)
  if (!session) return { staleSession: true }
  const { tracks = [], sessionDescription } = body
  if (path === '/tracks/close') return endTracks(session, body)
  if (path === '/renegotiate') return sessionDescription ? renegotiate(session, sessionDescription) : {}
  return sessionDescription ? publish(session, tracks, sessionDescription) : pull(session, tracks[0] ?? {})
}

export type UnitTask = { open: true } | { close: string } | { call: MediaCall }

async function perform(task: UnitTask): Promise<unknown> {
  if ('open' in task) return open()
  if ('close' in task) return close(task.close)
  return answer(task.call)
}

process.on('message', ({ id, task }: { id: number; task: UnitTask }) => {
  perform(task).then(
    (told) => process.send?.({ id, told }),
    (error: unknown) =>
      process.send?.({
        id,
        told: { errorCode: 'unit', errorDescription: error instanceof Error ? error.message : '' },
      }),
  )
})
process.on('disconnect', () => process.exit())
// One broken packet or connection must not end the calls of all others.
process.on('uncaughtException', (error) => console.error('[meetings]', error.message))
process.on('unhandledRejection', (error) => console.error('[meetings]', error instanceof Error ? error.message : error))
// Whoever stops the server by the keyboard stops all its processes; this one ends with the server.
process.on('SIGINT', () => undefined)
