import { useEffect, useState } from 'react'

/** The person's camera or microphone, while they want it to be on. */
export function useDevice(kind: 'video' | 'audio', isOnAtFirst: boolean) {
  const [isOn, setOn] = useState(isOnAtFirst)
  const [stream, setStream] = useState<MediaStream>()
  const [isRefused, setRefused] = useState(false)
  useEffect(() => {
    if (!isOn) return
    const opening = navigator.mediaDevices.getUserMedia({ [kind]: true })
    let isGone = false
    opening.then(
      (opened) => !isGone && setStream(opened),
      () => {
        if (isGone) return
        setRefused(true)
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
  }, [isOn, kind])
  const turn = (isNowOn: boolean) => {
    setRefused(false)
    setOn(isNowOn)
  }
  return { isOn, turn, stream, isRefused, isOpening: isOn && !stream }
}
