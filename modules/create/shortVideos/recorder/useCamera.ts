import { useEffect, useEffectEvent, useState } from 'react'
import { useDevice } from '~/shared/recording/useDevice'

export const canRecord = (): boolean =>
  typeof MediaRecorder !== 'undefined' && typeof navigator.mediaDevices?.getUserMedia === 'function'

/** Phones turn the picture of their cameras by themselves; other cameras are asked for the middle of theirs. */
function wantedFrom(camera: string): MediaStreamConstraints {
  const isTurned = window.matchMedia('(orientation: portrait) and (pointer: coarse)').matches
  const [width, height] = isTurned ? [1920, 1080] : [608, 1080]
  return {
    audio: true,
    video: {
      ...(camera ? { deviceId: { ideal: camera } } : { facingMode: 'user' }),
      width: { ideal: width, max: width },
      height: { ideal: height, max: height },
      frameRate: { ideal: 30, max: 30 },
    },
  }
}

/** Picture and sound. Where they were allowed before, they are there at once; else the person is told first what they are for. */
export function useCamera(camera: string, isWanted: boolean) {
  const [wanted, setWanted] = useState(() => ({ camera, constraints: wantedFrom(camera) }))
  const openAnew = () => setWanted({ camera, constraints: wantedFrom(camera) })
  if (wanted.camera !== camera) openAnew()
  const device = useDevice('video', false, wanted.constraints)
  const [wasOn, setWasOn] = useState(false)
  if (device.stream && !wasOn) setWasOn(true)
  const turn = useEffectEvent(device.turn)
  const isAllowed = useEffectEvent(() => wasOn)
  useEffect(() => {
    if (!isWanted) return turn(false)
    // Some browsers allow it for as long as the page is open, and don't tell.
    if (isAllowed()) return turn(true)
    let isOver = false
    navigator.permissions
      ?.query({ name: 'camera' as PermissionName })
      .then(({ state }) => !isOver && state === 'granted' && turn(true))
      .catch(() => undefined)
    return () => void (isOver = true)
  }, [isWanted])
  return {
    ...device,
    restart() {
      openAnew()
      device.turn(true)
    },
  }
}
