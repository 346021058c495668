import { MediaStreamTrack, RTCPeerConnection, RtpHeader, RtpPacket, useVP8 as vp8 } from 'werift'
import { expect, it, vi } from 'vitest'
import { answerMediaCall, closeSession, openSession } from './mediaSessions'

const codecs = { video: [vp8()] }

/** Sends packets as a camera would: each says in its first byte who sends. */
async function newSender(mark: number, firstNumber: number) {
  const sessionId = openSession()
  const connection = new RTCPeerConnection({ codecs })
  const track = new MediaStreamTrack({ kind: 'video' })
  const { mid } = await offer(connection, sessionId, () => connection.addTransceiver(track, { direction: 'sendonly' }))
  let number = firstNumber
  const timer = setInterval(() => {
    const header = new RtpHeader({ sequenceNumber: number++ % 0x10000, timestamp: number * 3000, payloadType: 96 })
    track.writeRtp(new RtpPacket(header, Buffer.from([mark])))
  }, 5)
  const end = () => {
    clearInterval(timer)
    closeSession(sessionId)
    void connection.close()
  }
  return { sessionId, mid, end }

  async function offer(pc: RTCPeerConnection, session: string, add: () => { mid: string | null }) {
    const transceiver = add()
    await pc.setLocalDescription(await pc.createOffer())
    const answer = await answerMediaCall({
      sessionId: session,
      path: '/tracks/new',
      body: {
        tracks: [{ location: 'local', trackName: 'camera', mid: transceiver.mid ?? '' }],
        sessionDescription: { type: 'offer', sdp: pc.localDescription!.sdp },
      },
    })
    await pc.setRemoteDescription(answer.sessionDescription!)
    return { mid: transceiver.mid }
  }
}

async function newWatcher() {
  const sessionId = openSession()
  const connection = new RTCPeerConnection({ codecs })
  const heard: { mark: number | undefined; number: number }[] = []
  const known = new Set<string>()
  connection.onTrack.subscribe((track) => {
    if (known.has(track.uuid)) return
    known.add(track.uuid)
    track.onReceiveRtp.subscribe(({ header, payload }) =>
      heard.push({ mark: payload[0], number: header.sequenceNumber }),
    )
  })
  const call = (path: '/tracks/new' | '/tracks/close' | '/renegotiate', body: object) =>
    answerMediaCall({ sessionId, path, body })
  return {
    heard,
    async pull(source: string) {
      const { tracks, sessionDescription } = await call('/tracks/new', {
        tracks: [{ location: 'remote', trackName: 'camera', sessionId: source }],
      })
      if (!sessionDescription) return tracks?.[0]
      await connection.setRemoteDescription(sessionDescription)
      for (const transceiver of connection.getTransceivers()) transceiver.setDirection('recvonly')
      await connection.setLocalDescription(await connection.createAnswer())
      const { type, sdp } = connection.localDescription!
      await call('/renegotiate', { sessionDescription: { type, sdp } })
      return tracks?.[0]
    },
    async stop(mid: string) {
      for (const transceiver of connection.getTransceivers()) transceiver.setDirection('inactive')
      await connection.setLocalDescription(await connection.createOffer())
      const sessionDescription = { type: 'offer', sdp: connection.localDescription!.sdp }
      const answer = await call('/tracks/close', { tracks: [{ mid }], sessionDescription })
      await connection.setRemoteDescription(answer.sessionDescription!)
    },
    end() {
      closeSession(sessionId)
      void connection.close()
    },
  }
}

it(
  'forwards one camera to several people, and uses a place again for another camera',
  { timeout: 20_000 },
  async () => {
    const [first, second] = await Promise.all([newSender(1, 60_000), newSender(2, 100)])
    const [watcher, other] = await Promise.all([newWatcher(), newWatcher()])
    const place = await watcher.pull(first.sessionId)
    await other.pull(first.sessionId)
    await vi.waitFor(
      () => expect([watcher.heard.length, other.heard.length].every((count) => count > 20)).toBe(true),
      8000,
    )

    await watcher.stop(place?.mid ?? '')
    const before = watcher.heard.length
    expect((await watcher.pull(second.sessionId))?.mid).toBe(place?.mid)
    await vi.waitFor(
      () => expect(watcher.heard.slice(before).filter(({ mark }) => mark === 2).length).toBeGreaterThan(20),
      8000,
    )
    // The browser decrypts only what goes on counting.
    const [last, next] = [
      watcher.heard.findLast(({ mark }) => mark === 1),
      watcher.heard.find(({ mark }) => mark === 2),
    ]
    expect((next!.number - last!.number + 0x10000) % 0x10000).toBeLessThan(100)

    first.end()
    expect(await other.pull(first.sessionId)).toMatchObject({ errorCode: 'not_found_track_error' })
    for (const { end } of [second, watcher, other]) end()
  },
)
