import { useEffect, useState } from 'react'

/** Why a camera or a microphone could not be turned on. */
export type DeviceFailure = 'refused' | 'missing' | 'busy'

/** What is asked for where the kind alone does not say it, such as a camera with its sound. Another object opens it anew. */
const asked: Record<'video' | 'audio', MediaStreamConstraints> = { video: { video: true }, audio: { audio: true } }

/** The person's camera or microphone, while they want it to be on. */
export function useDevice(kind: 'video' | 'audio', isOnAtFirst: boolean, wanted = asked[kind]) {
  const [isOn, setOn] = useState(isOnAtFirst)
  const [stream, setStream] = useState<MediaStream>()
  const [failure, setFailure] = useState<DeviceFailure>()
  useEffect(() => {
    if (!isOn) return
    const opening = navigator.mediaDevices.getUserMedia(wanted)
    let isGone = false
    opening.then(
      (opened) => !isGone && setStream(opened),
      (error: unknown) => {
        if (isGone) return
        const { name } = error as Error
        setFailure(name === 'NotFoundError' ? 'missing' : name === 'NotReadableError' ? 'busy' : 'refused')
        setOn(false)
      },
    )
    return () => {
      isGone = true
      setStream(undefined)
      void opening.then(
        (opened) => opened.getTracks().forEach((track) => track.stop()),
        () => undefined,
      )
    }
  }, [isOn, wanted])
  const turn = (isNowOn: boolean) => {
    setFailure(undefined)
    setOn(isNowOn)
  }
  return { isOn, turn, stream, failure, isOpening: isOn && !stream }
}
