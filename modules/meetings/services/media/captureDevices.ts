import { type MediaDevicePreferences, readMediaDevicePreferences } from './mediaDevicePreferences'

const chosen = (deviceId: string) => (deviceId && deviceId !== 'default' ? { deviceId: { exact: deviceId } } : {})

const microphone = (preferences: MediaDevicePreferences): MediaTrackConstraints => ({
  echoCancellation: preferences.echoCancellation,
  noiseSuppression: preferences.noiseSuppression,
  autoGainControl: preferences.autoGainControl,
  ...chosen(preferences.selectedMicrophoneId),
})

const camera = ({ selectedCameraId }: MediaDevicePreferences): MediaTrackConstraints => ({
  width: { ideal: 1280 },
  height: { ideal: 720 },
  frameRate: { ideal: 30, max: 30 },
  ...chosen(selectedCameraId),
})

const isGone = (error: unknown) =>
  error instanceof Error && ['OverconstrainedError', 'NotFoundError', 'NotReadableError'].includes(error.name)

/** A device that was chosen once and is unplugged now gives way to the one that the system takes. */
async function capture(kind: 'audio' | 'video', constraints: MediaTrackConstraints): Promise<MediaStreamTrack> {
  // Browsers give no devices to pages without an encrypted connection.
  if (!navigator.mediaDevices) throw new DOMException('This page may not use devices', 'NotAllowedError')
  const open = (wish: MediaTrackConstraints) => navigator.mediaDevices.getUserMedia({ [kind]: wish })
  const { deviceId, ...others } = constraints
  const stream = await open(constraints).catch((error: unknown) => {
    if (!deviceId || !isGone(error)) throw error
    return open(others)
  })
  const [track] = stream.getTracks()
  if (!track) throw new DOMException('The device sends nothing', 'NotFoundError')
  return track
}

/** The chosen microphone; with an id another one. */
export function captureMicrophone(deviceId?: string): Promise<MediaStreamTrack> {
  const preferences = readMediaDevicePreferences()
  return capture('audio', microphone({ ...preferences, ...(deviceId && { selectedMicrophoneId: deviceId }) }))
}

export async function captureCamera(deviceId?: string): Promise<MediaStreamTrack> {
  const preferences = readMediaDevicePreferences()
  const track = await capture('video', camera({ ...preferences, ...(deviceId && { selectedCameraId: deviceId }) }))
  if (preferences.blurBackground) await blurBackground(track, true)
  return track
}

/** Some systems blur what is behind a person by themselves. */
export const canBlur = (track: MediaStreamTrack | undefined): boolean => {
  const able = track?.getCapabilities?.() as { backgroundBlur?: boolean[] } | undefined
  return able?.backgroundBlur?.includes(true) ?? false
}

export async function blurBackground(track: MediaStreamTrack, isBlurred: boolean): Promise<void> {
  const wish = { backgroundBlur: isBlurred } as MediaTrackConstraints
  if (canBlur(track)) await track.applyConstraints(wish).catch(() => undefined)
}

/** What a person joins with: both where they may, else what is left. */
export async function acquireJoinMedia(
  hasCamera = true,
): Promise<{ audio?: MediaStreamTrack; video?: MediaStreamTrack }> {
  const preferences = readMediaDevicePreferences()
  try {
    // Asked for together, they are one question to the person.
    const stream = await navigator.mediaDevices.getUserMedia({
      audio: microphone(preferences),
      video: hasCamera && camera(preferences),
    })
    const [video] = stream.getVideoTracks()
    if (video && preferences.blurBackground) await blurBackground(video, true)
    return { audio: stream.getAudioTracks()[0], ...(video && { video }) }
  } catch {
    const audio = await captureMicrophone().catch(() => undefined)
    const video = hasCamera ? await captureCamera().catch(() => undefined) : undefined
    return { ...(audio && { audio }), ...(video && { video }) }
  }
}
