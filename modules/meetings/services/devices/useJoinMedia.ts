import { useCallback, useEffect, useRef, useState } from 'react'
import {
  acquireJoinMedia,
  blurBackground,
  captureCamera,
  captureMicrophone,
} from '~/modules/meetings/services/media/captureDevices'
import {
  type MediaDevicePreferences,
  readMediaDevicePreferences,
} from '~/modules/meetings/services/media/mediaDevicePreferences'

type Media = { audio?: MediaStreamTrack; video?: MediaStreamTrack; isMuted: boolean }

/** Whoever turned something off at the door and comes back to it finds it off. */
const turnedOff = { camera: false, microphone: false }

/** The person's microphone and camera before they join. Whatever was not taken along into the call is switched off. */
export function useJoinMedia() {
  const [media, setMedia] = useState<Media>(() => ({
    isMuted: turnedOff.microphone || readMediaDevicePreferences().muteMicOnJoin,
  }))
  const [isOpening, setOpening] = useState(true)
  const held = useRef(media)
  const opening = useRef<Promise<void>>(undefined)
  const hold = useCallback((changes: Partial<Media>) => {
    const [before, next] = [held.current, { ...held.current, ...changes }]
    for (const kind of ['audio', 'video'] as const) if (before[kind] !== next[kind]) before[kind]?.stop()
    held.current = next
    setMedia(next)
  }, [])
  useEffect(() => {
    let isGone = false
    opening.current = acquireJoinMedia(!turnedOff.camera).then((found) => {
      if (isGone) return Object.values(found).forEach((track) => track.stop())
      hold(found)
      setOpening(false)
    })
    return () => {
      isGone = true
      hold({ audio: undefined, video: undefined })
    }
  }, [hold])
  const turnCamera = async (isOn: boolean) => {
    turnedOff.camera = !isOn
    hold({ video: isOn ? await captureCamera().catch(() => undefined) : undefined })
  }
  const turnMicrophone = async (isOn: boolean) => {
    turnedOff.microphone = !isOn
    const audio = held.current.audio ?? (isOn ? await captureMicrophone().catch(() => undefined) : undefined)
    hold({ audio, isMuted: !isOn })
  }
  const change = async (changes: Partial<MediaDevicePreferences>) => {
    const { audio, video } = held.current
    if (changes.selectedCameraId && video) await turnCamera(true)
    if (changes.selectedMicrophoneId) hold({ audio: await captureMicrophone().catch(() => audio) })
    if (changes.muteMicOnJoin !== undefined) hold({ isMuted: changes.muteMicOnJoin })
    if (changes.blurBackground !== undefined && video) await blurBackground(video, changes.blurBackground)
  }
  /** Gives the tracks to the call, which ends them from now on. Whoever leaves the browser's question open joins without. */
  const release = useCallback(async (): Promise<Media> => {
    await Promise.race([opening.current, new Promise((resolve) => setTimeout(resolve, 4000))])
    const given = held.current
    held.current = { isMuted: given.isMuted }
    return given
  }, [])
  return { ...media, isOpening, turnCamera, turnMicrophone, change, release }
}
