import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'

const voices = 4

/** Until the browser knows its own ways, or takes too long to find more. */
const gathered = (pc: RTCPeerConnection) =>
  new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, 2000)
    const look = () => {
      if (pc.iceGatheringState !== 'complete') return
      clearTimeout(timer)
      resolve()
    }
    pc.addEventListener('icegatheringstatechange', look)
    look()
  })

export type Stream = { isAlive: () => boolean; close: () => void }

/** Receives one picture and a few voices from the forwarding unit: the browser posts an offer, and sends nothing. */
export async function openForwardedStream(
  url: string,
  meetingCode: string,
  onTrack: (track: MediaStreamTrack) => void,
): Promise<Stream> {
  const pc = new RTCPeerConnection({ bundlePolicy: 'max-bundle' })
  pc.addTransceiver('video', { direction: 'recvonly' })
  for (let voice = 0; voice < voices; voice++) pc.addTransceiver('audio', { direction: 'recvonly' })
  pc.addEventListener('track', ({ track }) => onTrack(track))
  try {
    await pc.setLocalDescription(await pc.createOffer())
    await gathered(pc)
    const { sdp } = await callAsVisitor<{ sdp: string }>(url, { meetingCode, sdp: pc.localDescription?.sdp })
    await pc.setRemoteDescription({ type: 'answer', sdp })
  } catch (error) {
    pc.close()
    throw error
  }
  return { isAlive: () => pc.connectionState === 'connected', close: () => pc.close() }
}

/** A stream in pieces (HLS). Some browsers play it by themselves. */
export async function openHlsStream(url: string, video: HTMLVideoElement): Promise<Stream> {
  const close = () => {
    video.removeAttribute('src')
    video.load()
  }
  if (video.canPlayType('application/vnd.apple.mpegurl')) {
    video.src = url
    return { isAlive: () => !video.error, close }
  }
  const { default: Hls } = await import('hls.js/light')
  const hls = new Hls({ liveSyncDurationCount: 3 })
  let isBroken = false
  hls.on(Hls.Events.ERROR, (_event, { fatal }) => {
    isBroken ||= fatal
  })
  hls.loadSource(url)
  hls.attachMedia(video)
  return { isAlive: () => !isBroken, close: () => hls.destroy() }
}
